vertex picture.vs
fragment backdrop.fs
