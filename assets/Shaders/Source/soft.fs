// A blur along one direction that keeps what is clear.
in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec2 texel;
uniform vec4 _FXPower;
void main()
{
#ifdef ACROSS
    vec2 way = vec2(texel.x, 0.0);
#else
    vec2 way = vec2(0.0, texel.y);
#endif
    vec4 sum = texture(picture, at) * 0.2;
    for (int i = 1; i <= 4; i++)
    {
        vec2 step = way * (float(i) * 2.0 - 0.5) * _FXPower.x;
        sum += (texture(picture, at + step) + texture(picture, at - step)) * 0.1;
    }
    result = sum;
}
