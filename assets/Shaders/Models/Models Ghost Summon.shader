extends Models/Models
define GHOST
blend mixed
value _FresnelGhostScale 1
