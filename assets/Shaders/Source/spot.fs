// A dark spot under something: fainter and softer the higher that stands.
in vec2 at;
in vec3 place;
out vec4 result;
uniform vec4 _ShadowAmbientColor, _ShadowStrength, _AmbientScale, _HeightAlpha;
#include air.glsl
void main()
{
    float inside = 1.0 - length(at * 2.0 - 1.0);
    float spot = smoothstep(0.0, 0.55 + _HeightAlpha.x, inside) * _ShadowStrength.x * (1.0 - clamp(_HeightAlpha.x, 0.0, 0.9));
    if (spot < 0.01) discard;
    result = vec4(haze(_ShadowAmbientColor.rgb * _AmbientScale.x, place), spot);
}
