in vec2 at;
out vec4 result;
uniform sampler2D picture, shine;
uniform vec2 texel;
uniform float bloom, smoothing;
void main()
{
    vec3 colour = texture(picture, at).rgb;
    const vec3 grey = vec3(0.30, 0.55, 0.15);
#ifndef PLAIN
    // Smooths stair steps along strong edges, then adds the shine and darkens the corners a little.
    vec3 up = texture(picture, at + vec2(0.0, texel.y)).rgb, down = texture(picture, at - vec2(0.0, texel.y)).rgb;
    vec3 left = texture(picture, at - vec2(texel.x, 0.0)).rgb, right = texture(picture, at + vec2(texel.x, 0.0)).rgb;
    vec2 slope = vec2(dot(right - left, grey), dot(up - down, grey));
    float edge = smoothstep(0.08, 0.30, length(slope));
    vec2 along = normalize(vec2(-slope.y, slope.x) + 1e-5) * texel * 0.9;
    colour = mix(colour, 0.5 * (texture(picture, at + along).rgb + texture(picture, at - along).rgb), edge * 0.8 * smoothing);
    vec3 glow = texture(shine, at).rgb * bloom;
    colour = 1.0 - (1.0 - min(colour, 1.0)) * (1.0 - min(glow, 1.0));
#endif
    colour = mix(vec3(dot(colour, grey)), colour, 1.10);
    colour = mix(colour, colour * colour * (3.0 - 2.0 * colour), 0.22);
    vec2 side = at - 0.5;
    colour *= mix(vec3(1.0), vec3(0.80, 0.74, 0.90), smoothstep(0.32, 0.85, length(side * vec2(1.0, 0.9))));
    result = vec4(colour, 1.0);
}
