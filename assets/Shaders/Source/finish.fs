in vec2 at;
out vec4 result;
uniform sampler2D shine;
uniform float bloom, smoothing;
#include edges.glsl
void main()
{
    const vec3 grey = vec3(0.30, 0.55, 0.15);
#if defined(SMALL)
    vec3 colour = smoothed(0.9, 0.7);
#elif defined(PLAIN)
    vec3 colour = texture(picture, at).rgb;
#else
    // Adds the shine and darkens the corners a little.
    vec3 colour = smoothed(smoothing, 0.0);
    vec3 glow = texture(shine, at).rgb * bloom;
    colour = 1.0 - (1.0 - min(colour, 1.0)) * (1.0 - min(glow, 1.0));
#endif
    colour = mix(vec3(dot(colour, grey)), colour, 1.10);
    colour = mix(colour, colour * colour * (3.0 - 2.0 * colour), 0.22);
    vec2 side = at - 0.5;
    colour *= mix(vec3(1.0), vec3(0.80, 0.74, 0.90), smoothstep(0.32, 0.85, length(side * vec2(1.0, 0.9))));
    result = vec4(colour, 1.0);
}
