vertex picture.vs
fragment lay.fs
