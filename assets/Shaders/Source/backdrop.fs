in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform float rayLight;             // lightning of the weather
void main()
{
    // Beyond the painted part it goes on as in a mirror, or clouds would end in stripes; but not so far up that the sun would come again.
    result = texture(picture, 1.0 - abs(1.0 - vec2(abs(at.x), min(at.y, 1.5))));
    result.rgb += rayLight * vec3(0.30, 0.34, 0.42);
}
