vertex picture.vs
fragment blur.fs
