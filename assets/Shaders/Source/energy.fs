// Rises in what it fills, and flows through it.
in vec3 rest, place, normal;
out vec4 result;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color;
uniform vec4 _FillValue;            // how much of the height is full
uniform vec4 _ObjectRect;           // left, width, foot, height
#include air.glsl
void main()
{
    vec2 at = (rest.xy - _ObjectRect.xz) / max(_ObjectRect.yw, vec2(0.001));
    float flow = texture(_MainTex, fract(vec2(at.x * 0.5 + rest.z, at.y * 2.0) * _MainTex_ST.xy + _MainTex_ST.zw)).r;
    float below = _FillValue.x * 1.05 - at.y + 0.03 * (flow - 0.5);
    float full = smoothstep(0.0, 0.03, below) * step(0.001, _FillValue.x);
    if (full < 0.01) discard;
    float brim = 1.0 - smoothstep(0.0, 0.12, below), rim = 1.0 - clamp(dot(normalize(normal), normalize(eye - place)), 0.0, 1.0);
    vec3 colour = mix(_Color.rgb * _Color.rgb, vec3(1.0), 0.7 * max(brim, smoothstep(0.5, 0.95, flow)));
    result = vec4(colour, full * _Color.a * clamp(0.5 + 0.5 * flow + 0.5 * brim + 0.3 * rim, 0.0, 1.0));
}
