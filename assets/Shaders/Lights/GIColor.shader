vertex lamplight.vs
fragment lamplight.fs
blend added
value _AreaSize 1 1 1 0
value _AreaRefPoint 0 0 0 0
value _GILightIntensity 0
value _GILightColor 1 1 1 1
value _GILightPlace 0 0 0 1
