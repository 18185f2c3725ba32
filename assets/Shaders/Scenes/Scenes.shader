vertex scene.vs
fragment scene.fs
value _Color 1 1 1 1
matrix _ColorSpaceMtx
value _BrightnessVal 1
value _ContrastVal 1
value _SaturationVal 1
value _HueVal 0
value _EmissiveBehaviour 1
value _Chalk 0
