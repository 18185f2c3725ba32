vertex picture.vs
fragment weather.fs
keyword STONEWAKE_FX_GRAIN STONEWAKE_FX_HOT
value _TimeX 1
value _FXSize .55
value _FXScale 1
value _Speed .2
value _SpeedX .3
value _SpeedY .3
value _HeightScale .5
value _Intensity 3
value _Frequency 4
value _WaveSpeed 2.5
value _Strength 5
