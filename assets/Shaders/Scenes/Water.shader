vertex scene.vs
fragment water.fs
value _Low .1 .4 .5 1
value _High .4 .8 .8 1
value _Foam 1 1 1 1
value _Kind 1 0 0 0
