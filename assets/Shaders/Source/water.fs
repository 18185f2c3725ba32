in vec3 place, normal, lamp;
in vec4 paint;
in float open, land;                // open: depth of the water
out vec4 result;
uniform float time;
uniform vec4 _Low, _High, _Foam;
uniform vec4 _Kind;                 // ripple, own light

#include air.glsl
#include noise.glsl


void main()
{
    float depth = open;
    if (depth < -0.02) discard;
    vec3 way = normalize(place - eye);
    vec2 p = place.xz;
    float far = length(place - eye);
    float near = 1.0 - smoothstep(20.0, 90.0, far);
    float a = noise(p * vec2(0.7, 1.6) + vec2(time * 0.22, time * 0.3)), b = noise(p * vec2(1.7, 3.4) - vec2(time * 0.3, time * 0.2) + a);
    vec2 slope = (vec2(a, b) - 0.5) * _Kind.x * 0.16;

    vec3 colour = mix(_High.rgb, _Low.rgb, smoothstep(0.0, 1.1, depth + (b - 0.5) * 0.3));
    float facing = pow(1.0 - clamp(-way.y, 0.0, 1.0), 3.0);
    vec3 mirrored = skyAt(vec3(way.x + slope.x, abs(way.y) + 0.02 + slope.y, max(way.z, 0.2)), 3.0);
    colour = mix(colour, mirrored, clamp(0.12 + 0.62 * facing, 0.0, 0.78) * (1.0 - _Kind.y));
    float crest = smoothstep(0.70, 0.80, a * 0.5 + b * 0.5) * near;
    colour += _Foam.rgb * crest * 0.30 * _Kind.x;
    // Foam rings run along every shore.
    float rings = sin(depth * 16.0 - time * 1.4 + a * 4.0) * 0.5 + 0.5;
    float edge = 1.0 - smoothstep(0.02, 0.20, depth + (b - 0.5) * 0.12) + 0.55 * smoothstep(0.72, 0.92, rings) * (1.0 - smoothstep(0.1, 0.55, depth));
    if (_Kind.y > 0.5)
    {
        float crust = smoothstep(0.50, 0.62, noise(p * 0.55 + vec2(time * 0.03, 0.0)) * 0.6 + b * 0.4);
        colour = mix(colour * (0.9 + 0.5 * b), vec3(0.20, 0.07, 0.09), crust * 0.72);
        edge *= 0.8;
    }
    colour = mix(colour, _Foam.rgb, clamp(edge, 0.0, 1.0) * 0.85);
    result = vec4(haze(colour, place), 1.0);
}
