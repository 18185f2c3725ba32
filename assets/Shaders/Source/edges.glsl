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
    vec3 up = point(0, 1), down = point(0, -1), left = point(-1, 0), right = point(1, 0), own = point(0, 0);
    vec2 slope = vec2(dot(right - left, grey), dot(up - down, grey));
    float steep = length(slope);
    // What lies to both sides along the edge, mixed from the nine points around.
    vec2 along = abs(slope.yx) * (0.9 / max(steep, 1e-5)), rest = 1.0 - along;
    int turn = slope.x * slope.y < 0.0 ? 1 : -1;
    vec3 beside = rest.x * rest.y * own
        + 0.5 * (along.x * rest.y * (left + right) + rest.x * along.y * (up + down) + along.x * along.y * (point(1, turn) + point(-1, -turn)));
    vec3 round = 0.25 * (up + down + left + right);
    own = mix(own, round, ofPoints * smoothstep(0.04, 0.16, abs(dot(own - round, grey))));
    return mix(own, beside, smoothstep(0.08, 0.30, steep) * 0.8 * strength);
}
