// Enlarges the scene and lays the interface over it, which is as large as the window.
in vec2 at;
out vec4 result;
uniform sampler2D picture, above;
void main()
{
    vec4 over = texelFetch(above, ivec2(gl_FragCoord.xy), 0);
    result = vec4(texture(picture, at).rgb * (1.0 - over.a) + over.rgb, 1.0);
}
