vertex picture.vs
fragment glow.fs
value _Tint 1 1 1 1
texture _Glow
