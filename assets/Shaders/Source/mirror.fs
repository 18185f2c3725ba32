// A floor that shows, upside down, what stands on it.
in vec2 at;
in vec3 place;
in vec4 seen;
out vec4 result;
uniform sampler2D _ReflectionTex, _ReflectionRoughnessTex, _ReflectionMaskTex;
uniform vec4 _ReflectionRoughness, _ReflectionStrength, _ReflectionStrengthDistance, _ReflectionStrengthPower, _ReflectionStrengthInverse, _ReflectionWaterEffectStrength;
uniform float time;
#include air.glsl
void main()
{
    vec2 screen = seen.xy / seen.w * 0.5 + 0.5;
    screen += vec2(sin(place.z * 9.0 + time * 1.6), cos(place.x * 7.0 + time * 1.3)) * 0.004 * _ReflectionWaterEffectStrength.x;
    vec4 mirrored = mix(texture(_ReflectionTex, screen), texture(_ReflectionRoughnessTex, screen), clamp(_ReflectionRoughness.x, 0.0, 1.0));
    float inside = 1.0 - smoothstep(0.8, 1.0, length(at * 2.0 - 1.0));
    float strength = pow(clamp(_ReflectionStrengthDistance.x, 0.0, 1.0), max(_ReflectionStrengthPower.x, 0.01)) * _ReflectionStrength.x;
    result = vec4(mirrored.rgb / max(mirrored.a, 0.01), mirrored.a * inside * strength * texture(_ReflectionMaskTex, at).r);
}
