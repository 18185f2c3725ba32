in vec2 at;
out vec4 result;
uniform sampler2D picture, _Before;
uniform vec4 _Amount;
void main()
{
    vec4 seen = texture(picture, at);
    result = vec4(mix(seen.rgb, texture(_Before, at).rgb, _Amount.x), seen.a);
}
