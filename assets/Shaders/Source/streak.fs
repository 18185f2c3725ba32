in vec2 at;
in vec3 place;
out vec4 result;
uniform vec4 _TintColor;
#include air.glsl
void main()
{
    float inside = (1.0 - abs(at.x * 2.0 - 1.0)) * smoothstep(0.0, 0.8, at.y) * (1.0 - smoothstep(0.9, 1.0, at.y));
    result = vec4(haze(_TintColor.rgb, place), _TintColor.a * inside);
}
