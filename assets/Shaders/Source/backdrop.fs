in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform float rayLight;             // lightning of the weather
void main()
{
    result = texture(picture, at);
    result.rgb += rayLight * vec3(0.30, 0.34, 0.42);
}
