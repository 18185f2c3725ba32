// Blown sand over the picture, or heat that makes it waver.
in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec4 _TimeX, _FXSize, _Speed, _SpeedX, _SpeedY, _Intensity, _Frequency, _WaveSpeed, _Strength, _HeightScale, _FXScale;

#include noise.glsl

void main()
{
    vec2 from = at;
    float time = _TimeX.x;
#ifdef STONEWAKE_FX_HOT
    // The air over the ground moves most.
    float low = 1.0 - smoothstep(0.15, 0.25 + _HeightScale.x, at.y);
    float wave = noise(vec3(at * vec2(14.0, 9.0) * _Frequency.x * 0.5, time * _WaveSpeed.x)) - 0.5;
    from += vec2(wave, wave * 0.6) * 0.0016 * _Strength.x * low;
#endif
    vec3 colour = texture(picture, from).rgb;
#ifdef STONEWAKE_FX_GRAIN
    vec2 drift = at * vec2(3.0, 26.0) / _FXSize.x + time * vec2(-47.0 * _Speed.x * _SpeedX.x, 4.0 * _SpeedY.x);
    float sand = noise(vec3(drift, time * 0.6)) * noise(vec3(drift * 0.21 + 7.0, time * 0.2));
    colour = mix(colour, vec3(0.96, 0.80, 0.56), clamp((sand - 0.22) * 0.16 * _Intensity.x * _FXScale.x, 0.0, 0.35));
#endif
    result = vec4(colour, 1.0);
}
