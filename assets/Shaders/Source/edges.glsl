uniform sampler2D picture;
uniform vec2 texel;

#ifdef SMALL
// From a picture of the same size single points are read, which is quicker than a mixture of four.
vec3 point(int x, int y)
{
    return texelFetch(picture, clamp(ivec2(gl_FragCoord.xy) + ivec2(x, y), ivec2(0), textureSize(picture, 0) - 1), 0).rgb;
}
#else
vec3 point(int x, int y) { return texture(picture, at + vec2(x, y) * texel).rgb; }
#endif

// Softens the stair steps along strong edges, and single points that stand out from all around them.
vec3 smoothed(float strength, float ofPoints)
{
    const vec3 grey = vec3(0.30, 0.55, 0.15);
    vec3 up = point(0, 1), down = point(0, -1), left = point(-1, 0), right = point(1, 0);
    vec2 slope = vec2(dot(right - left, grey), dot(up - down, grey));
    float edge = smoothstep(0.08, 0.30, length(slope));
    vec2 along = normalize(vec2(-slope.y, slope.x) + 1e-5) * texel * 0.9;
    vec3 own = point(0, 0), round = 0.25 * (up + down + left + right);
    own = mix(own, round, ofPoints * smoothstep(0.04, 0.16, abs(dot(own - round, grey))));
    return mix(own, 0.5 * (texture(picture, at + along).rgb + texture(picture, at - along).rgb), edge * 0.8 * strength);
}
