in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec4 _TimeX, _Value, _Value2, _Value3;   // clock, speed, furthest way to the side and up
void main()
{
    vec2 way = vec2(sin(_TimeX.x * _Value.x * 1.7), cos(_TimeX.x * _Value.x * 2.3)) * vec2(_Value2.x, _Value3.x);
    result = vec4(texture(picture, (at - 0.5) * (1.0 - 2.0 * max(_Value2.x, _Value3.x)) + 0.5 + way).rgb, 1.0);
}
