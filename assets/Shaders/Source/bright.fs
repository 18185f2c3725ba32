// Keeps what shines; drawn into a picture of a quarter of the size.
in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec2 texel;
void main()
{
    vec3 sum = vec3(0.0);
    for (int x = 0; x < 2; x++) for (int y = 0; y < 2; y++) sum += texture(picture, at + (vec2(x, y) * 2.0 - 1.0) * texel).rgb;
    sum *= 0.25;
    float peak = max(sum.r, max(sum.g, sum.b)), grey = dot(sum, vec3(0.30, 0.55, 0.15));
    result = vec4(sum * smoothstep(0.66, 1.0, peak * 0.72 + grey * 0.34), 1.0);
}
