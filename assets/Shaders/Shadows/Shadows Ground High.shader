vertex flat.vs
fragment fallen.fs
blend mixed
texture _MainTex
value _ShadowAmbientColor .16 .13 .34 1
value _ShadowStrength .55
