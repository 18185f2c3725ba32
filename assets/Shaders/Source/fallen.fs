// Shadows that a camera in the light has drawn, a little softened.
in vec2 at;
in vec3 place;
out vec4 result;
uniform sampler2D _MainTex;
uniform vec4 _ShadowAmbientColor, _ShadowStrength;
#include air.glsl
void main()
{
    vec2 from = vec2(at.x, 1.0 - at.y);
    float dark = 0.0;
    for (int x = -1; x <= 1; x++)
        for (int y = -1; y <= 1; y++) dark += texture(_MainTex, from + vec2(x, y) * 0.0016).r;
    vec2 inside = 1.0 - smoothstep(0.47, 0.5, abs(from - 0.5));
    dark *= inside.x * inside.y * _ShadowStrength.x / 9.0;
    if (dark < 0.01) discard;
    result = vec4(haze(_ShadowAmbientColor.rgb, place), dark);
}
