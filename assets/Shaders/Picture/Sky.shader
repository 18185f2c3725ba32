vertex picture.vs
fragment sky.fs
