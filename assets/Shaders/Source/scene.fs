in vec3 place, normal, lamp;
in vec4 paint;
in float open, land;
out vec4 result;

uniform mat4 toSun;
uniform sampler2D stillShadows, movingShadows, fineGround, lampLight;
uniform float fineSpan;             // half width of the finely painted ground; 0 without one
uniform vec4 lampPlace;             // scale and offset of the ground on the picture of its lamps; 0 without one
uniform vec4 flashPlace;            // the strongest light of effects, and how far it reaches
uniform vec3 flashLight;
uniform float rayLight;             // lightning of the weather
uniform float shadowStrength;
uniform float shadowFilter;         // points along each side that soften edges; 0 for a few spread ones
uniform vec4 _Color, _Mirror;
uniform vec4 _EmissiveBehaviour;    // the share of its own light
uniform vec4 _Chalk;                // the share of pale stone in all its paints
uniform mat4 _ColorSpaceMtx;

#include air.glsl
#include light.glsl

#ifndef PLAIN
// Whether the sun reaches this point of its map.
float reached(vec2 at, float depth, bool near)
{
    float first = textureLod(stillShadows, at, 0.0).r;
    if (near) first = min(first, textureLod(movingShadows, at, 0.0).r);
    return step(depth - 0.0016, first);
}

float sunlit(vec3 n)
{
    vec3 s = (toSun * vec4(place + n * 0.05, 1.0)).xyz * 0.5 + 0.5;
    if (s.x < 0.0 || s.x > 1.0 || s.y < 0.0 || s.y > 1.0) return 1.0;
    // Fighters only cast shadows near the stage.
    bool near = abs(place.x) < 9.0 && place.z > -5.0 && place.z < 6.0;
    float sum = 0.0;
    if (shadowFilter > 1.5)
    {
        int side = int(shadowFilter);
        for (int i = 0; i < side * side; i++) sum += reached(s.xy + (vec2(i % side, i / side) - 0.5 * (shadowFilter - 1.0)) * 0.0006, s.z, near);
        sum /= float(side * side);
    }
    else
    {
        const vec2 taps[6] = vec2[](vec2(-0.9, -0.4), vec2(0.2, -1.0), vec2(0.95, -0.1), vec2(0.5, 0.85), vec2(-0.5, 0.75), vec2(0.0));
        for (int i = 0; i < 6; i++) sum += reached(s.xy + taps[i] * 0.0011, s.z, near) / 6.0;
    }
    vec2 edge = 1.0 - smoothstep(0.42, 0.5, abs(s.xy - 0.5));
    return mix(1.0, sum, edge.x * edge.y * shadowStrength);
}
#endif

void main()
{
    vec3 n = normalize(normal), view = normalize(eye - place);
    vec3 colour = paint.rgb;
    float glow = paint.a;
    vec3 lamps = lamp;
    if (land > 0.5 && fineSpan > 0.0)
    {
        vec2 at = place.xz / fineSpan;
        vec4 fine = texture(fineGround, at * 0.5 + 0.5);
        float inside = 1.0 - smoothstep(0.8, 1.0, max(abs(at.x), abs(at.y)));
        colour = mix(colour, fine.rgb, inside);
        glow = mix(glow, fine.a, inside);
        if (lampPlace.x > 0.0) lamps = mix(lamps, texture(lampLight, place.xz * lampPlace.xy + lampPlace.zw).rgb * 2.0, inside);
    }
    // Before the light falls on it: a house without colours stands in the same evening as all others.
    colour = (_ColorSpaceMtx * vec4(mix(colour, vec3(0.96), _Chalk.x), 1.0)).rgb;
    // Where nobody has lit the lamps, windows are dark.
    colour *= 1.0 - 0.6 * smoothstep(0.4, 1.0, glow) * (1.0 - min(_EmissiveBehaviour.x, 1.0));
    float lit = smoothstep(0.36, 0.78, dot(n, sun) * 0.5 + 0.5) * smoothstep(0.0, 0.5, open);
#ifndef PLAIN
    if (lit > 0.0) lit *= sunlit(n);
#endif
    vec3 way = flashPlace.xyz - place;
    float far = dot(way, way) / max(flashPlace.w * flashPlace.w, 0.001);
    if (far < 1.0) lamps += 3.0 * flashLight * (1.0 - far) * max(dot(n, normalize(way)), 0.0);
    vec3 light = shaded(colour, n, view, open, lit, 0.0, lamps, open * (1.0 - land));
    light = mix(light, colour * 1.12, glow * _EmissiveBehaviour.x);
    // The dusk lies on what sleeps.
    light += 1.3 * colour * shade * _Chalk.x;
    // A share of light, which the eye takes for more.
    light = light * pow(_Color.rgb, vec3(1.0 / 2.2)) + rayLight * vec3(0.30, 0.34, 0.42);
    result = vec4(softened(haze(light, place)), _Color.a * mirrored(_Mirror, place));
}
