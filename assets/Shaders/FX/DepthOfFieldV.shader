vertex picture.vs
fragment distance.fs
value _FXPower .01
value _FXScale 1
value _FXSmoothness .5
value _FXVisualize 0
