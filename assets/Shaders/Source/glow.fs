in vec2 at;
out vec4 result;
uniform sampler2D picture, _Glow;
uniform vec4 _Tint;
void main()
{
    vec4 seen = texture(picture, at);
    vec3 halo = texture(_Glow, at).rgb;
    halo *= halo * _Tint.rgb;           // only what is bright shines
    result = vec4(1.0 - (1.0 - min(seen.rgb, 1.0)) * (1.0 - min(halo, 1.0)), seen.a);
}
