vertex picture.vs
fragment soft.fs
value _FXPower 1
