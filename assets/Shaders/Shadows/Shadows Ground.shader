vertex flat.vs
fragment spot.fs
blend mixed
value _ShadowAmbientColor .16 .13 .34 1
value _ShadowStrength .9
value _AmbientScale 1
value _HeightAlpha 0
