vertex picture.vs
fragment bright.fs
