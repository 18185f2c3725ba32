uniform sampler2D picture;
uniform vec2 texel;

// Softens the stair steps along strong edges, and single points that stand out from all around them.
vec3 smoothed(vec2 at, float strength, float ofPoints)
{
    const vec3 grey = vec3(0.30, 0.55, 0.15);
    vec3 up = texture(picture, at + vec2(0.0, texel.y)).rgb, down = texture(picture, at - vec2(0.0, texel.y)).rgb;
    vec3 left = texture(picture, at - vec2(texel.x, 0.0)).rgb, right = texture(picture, at + vec2(texel.x, 0.0)).rgb;
    vec2 slope = vec2(dot(right - left, grey), dot(up - down, grey));
    float edge = smoothstep(0.08, 0.30, length(slope));
    vec2 along = normalize(vec2(-slope.y, slope.x) + 1e-5) * texel * 0.9;
    vec3 own = texture(picture, at).rgb, round = 0.25 * (up + down + left + right);
    own = mix(own, round, ofPoints * smoothstep(0.04, 0.16, abs(dot(own - round, grey))));
    return mix(own, 0.5 * (texture(picture, at + along).rgb + texture(picture, at - along).rgb), edge * 0.8 * strength);
}
