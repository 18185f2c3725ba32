// Softens what lies far behind the stage. The first pass looks up the depth and hands the blur on in the alpha.
in vec2 at;
out vec4 result;
uniform sampler2D picture, depths;
uniform vec2 texel, range;
uniform vec4 _FXPower, _FXScale, _FXSmoothness, _FXVisualize;

float blurAt(vec2 place)
{
    float depth = texture(depths, place).r * 2.0 - 1.0;
    float far = 2.0 * range.x * range.y / (range.y + range.x - depth * (range.y - range.x));
    return clamp(pow(smoothstep(24.0, 24.0 + 50.0 * max(_FXSmoothness.x, 0.001), far), max(_FXPower.x, 0.1)) * _FXScale.x, 0.0, 1.0);
}

void main()
{
#ifdef DEPTH
    float blur = blurAt(at);
    vec2 way = vec2(texel.x, 0.0);
#else
    float blur = texture(picture, at).a;
    vec2 way = vec2(0.0, texel.y);
#endif
    vec3 colour = texture(picture, at).rgb;
    if (blur > 0.02)
    {
        float sum = 1.0;
        for (int i = -3; i <= 3; i++)
        {
            if (i == 0) continue;
            vec2 place = at + way * float(i) * blur * 1.3;
#ifdef DEPTH
            float weight = blurAt(place);       // near things don't run into the distance
#else
            float weight = texture(picture, place).a;
#endif
            colour += texture(picture, place).rgb * weight;
            sum += weight;
        }
        colour /= sum;
    }
    if (_FXVisualize.x > 0.5) colour = vec3(blur);
#ifdef DEPTH
    result = vec4(colour, blur);
#else
    result = vec4(colour, 1.0);
#endif
}
