extends Models/Models
define EMBERS
value _AlphaColor 1
value _Embers 1
