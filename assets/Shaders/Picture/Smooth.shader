vertex picture.vs
fragment smooth.fs
