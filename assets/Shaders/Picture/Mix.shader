vertex picture.vs
fragment mix.fs
