vertex picture.vs
fragment finish.fs
