vertex flat.vs
fragment spot.fs
blend mixed
value _ShadowAmbientColor .12 .09 .20 1
value _ShadowStrength .55
value _AmbientScale 1
value _HeightAlpha 0
