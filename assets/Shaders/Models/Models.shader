vertex model.vs
fragment model.fs
keyword EYES STONEWAKE_BLEND_TEXTURES
value _Color 1 1 1 1
value _HitColor 1 1 1 0
matrix _ColorSpaceMtx
value _BrightnessVal 1
value _ContrastVal 1
value _SaturationVal 1
value _HueVal 0
value _MaskColor1 .6 .6 .6 1
value _MaskColor2 .9 .9 .85 1
value _MaskColor3 .4 .4 .5 1
value _MaskColor4 .9 .6 .3 1
value _MaskColor5 1 .95 .7 1
value _MaskColor6 .16 .12 .2 1
value _Skin 0 1 .15 .004
value _Pattern 0 5 .3 1
value _PatternOver 0
value _Ragged 0
value _Height 0 1.7
value _Eye 0 0 0 0
value _MoodLid 0 0
value _UsingOldFresnel 0
value _FresnelScale 0
value _FresnelPow 2
value _FresnelColor 0 0 0 1
value _FresnelGhostScale 0
value _EmissiveVal 1
value _EmissiveBehaviour 0
value _EmissiveRefValue 1
value _EmissiveColor 1 1 1 1
value _LightShadeVal 0
value _LightShadeBehaviour 0
value _LightShadeRefValue 0
value _LightShadeColor 0 0 0 1
value _LightFakeDirection 0 0 -1 0
value _AerialColor 0 0 0 1
value _AerialColorEnabled 1
value _AerialColorBaseDistance 35
value _AerialColorDistance 1
value _AerialColorPower 1
value _AerialColorOpacity 0
value _BlendInfo 0 0 0 0
value _BlendColor 0 0 0 0
texture _BlendDiffuseTex _BlendNormalTex
