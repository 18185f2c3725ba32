vertex flat.vs
fragment fall.fs
blend mixed
texture _MainTex
value _MainTex_ST 1 1 0 0
value _Low .80 .34 .05 1
value _High 1 .90 .50 1
