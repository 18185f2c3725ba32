// The picture's red, green, blue and alpha say how far along a gradient of its own each part lies.
extends UI/Menus/UI-ImageModifier
texture _GradientTex
value _GradientIdx 0
value _GradientsCount 1
value _GradientChannelsCount 0
keyword GRADIENTS_1 GRADIENTS_2 GRADIENTS_3 GRADIENTS_4
