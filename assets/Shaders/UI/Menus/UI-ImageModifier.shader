// All of the interface. The drawing side works with the matrix, the light to add and the blur; the other values are what the matrix is made of.
vertex interface.vs
fragment interface.fs
matrix _ColorSpaceMtx
value _TintAdditiveColor 0 0 0 1
value _BrightnessVal 1
value _ContrastVal 1
value _SaturationVal 1
value _BlurSize 0
