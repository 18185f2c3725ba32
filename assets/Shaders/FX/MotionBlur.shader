vertex picture.vs
fragment trace.fs
value _Amount .8
texture _Before
