vertex model.vs
fragment energy.fs
define WRAPS
blend mixed
texture _MainTex
value _MainTex_ST 1 1 0 0
value _FillValue 0
value _ObjectRect 0 1 0 1
value _Color 1 1 1 1
