// Paints the sky once, when a place is loaded.
in vec2 at;
out vec4 result;
uniform vec3 skyTop, skyMiddle, skyLow, discColour, cloudColour, cloudShade;
uniform vec4 disc;                  // x, y, size, halo
uniform vec3 more;                  // clouds, stars, northern light
const vec4 skySpan = vec4(-0.88, -0.05, 0.88, 0.38);

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p)
{
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}
float rough(vec2 p)
{
    float sum = 0.0, weight = 0.5;
    for (int i = 0; i < 5; i++) { sum += noise(p) * weight; p = mat2(1.6, 1.2, -1.2, 1.6) * p + 3.7; weight *= 0.5; }
    return sum;
}
float cover(vec2 p)
{
    vec2 q = vec2(p.x * 4.6, p.y * 15.0) / (0.50 + p.y * 2.4);
    q += 0.35 * vec2(rough(q * 1.3), rough(q * 1.3 + 8.0));
    return smoothstep(0.72 - more.x * 0.5, 0.82 - more.x * 0.5, rough(q));
}

void main()
{
    vec2 p = mix(skySpan.xy, skySpan.zw, at);
    float h = max(p.y, 0.0);
    // The battle camera sees little more than the first tenth above the horizon.
    vec3 colour = mix(skyLow, skyMiddle, smoothstep(0.0, 0.065, h));
    colour = mix(colour, skyTop, smoothstep(0.045, 0.17, h));
    vec2 away = p - disc.xy;
    float far = length(away);
    colour += discColour * disc.w * (0.46 * exp(-far * 13.0) + 0.24 * exp(-far * 4.0));

    vec2 cell = floor(p * 130.0);
    float star = hash(cell);
    vec2 spot = fract(p * 130.0) - 0.5 + 0.6 * (vec2(hash(cell + 3.0), hash(cell + 7.0)) - 0.5);
    colour += more.y * step(0.86, star) * (1.0 - smoothstep(0.0, 0.13 * star * hash(cell + 1.0) + 0.05, length(spot))) * smoothstep(0.01, 0.08, h) * mix(vec3(1.0, 0.85, 0.7), vec3(0.8, 0.9, 1.0), hash(cell + 5.0));

    if (more.z > 0.0)
    {
        float bend = p.x * 2.0 + rough(vec2(p.x * 2.5, 1.0)) * 1.6;
        float off = (p.y - 0.085 - 0.03 * sin(bend * 2.0)) * 22.0;
        float band = exp(-off * off) * (0.5 + 0.5 * noise(vec2(p.x * 38.0, p.y * 2.0)));
        colour += more.z * band * mix(vec3(0.25, 0.95, 0.75), vec3(0.65, 0.35, 1.0), smoothstep(0.05, 0.14, p.y));
    }

    float ray = disc.z > 0.0 ? 1.0 - smoothstep(disc.z * 0.86, disc.z, far) : 0.0;
    colour = mix(colour, discColour * 1.05, ray);
    float cloud = more.x > 0.0 ? cover(p) * smoothstep(-0.01, 0.03, p.y) : 0.0;
    vec2 toLight = normalize(disc.xy - p + 0.001) * 0.007 + vec2(0.0, 0.006);
    float bright = clamp(0.45 + 1.1 * (cover(p) - cover(p + toLight)) + 0.30 * exp(-far * 3.0), 0.0, 1.0);
    vec3 puff = mix(cloudShade, cloudColour, bright) + discColour * 0.18 * exp(-far * 5.0);
    colour = mix(colour, puff, cloud * (0.55 + 0.35 * smoothstep(0.0, 0.05, h)));
    colour += (hash(p * 999.0) - 0.5) / 160.0;
    result = vec4(colour, 1.0);
}
