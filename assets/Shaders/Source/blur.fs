in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec2 texel;                 // one step along the direction of this pass
void main()
{
    vec3 sum = texture(picture, at).rgb * 0.20;
    for (int i = 1; i <= 5; i++)
    {
        float weight = 0.145 * exp(-float(i * i) / 14.0);
        sum += (texture(picture, at + texel * (float(i) * 2.0 - 0.5)).rgb + texture(picture, at - texel * (float(i) * 2.0 - 0.5)).rgb) * weight;
    }
    result = vec4(sum, 1.0);
}
