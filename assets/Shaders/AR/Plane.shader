vertex flat.vs
fragment floorgrid.fs
blend mixed
value _GridColor 1 1 1 1
value _UvRotation 0
