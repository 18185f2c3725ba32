float hash(vec3 p) { return fract(sin(dot(p, vec3(127.1, 311.7, 74.7))) * 43758.5453); }

float noise(vec3 p)
{
    vec3 cell = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(mix(hash(cell), hash(cell + vec3(1, 0, 0)), f.x), mix(hash(cell + vec3(0, 1, 0)), hash(cell + vec3(1, 1, 0)), f.x), f.y),
               mix(mix(hash(cell + vec3(0, 0, 1)), hash(cell + vec3(1, 0, 1)), f.x), mix(hash(cell + vec3(0, 1, 1)), hash(cell + vec3(1, 1, 1)), f.x), f.y), f.z);
}

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }

float noise(vec2 p)
{
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}

// Distances to the nearest and second nearest of a set of scattered points.
vec2 cells(vec3 p)
{
    vec3 cell = floor(p);
    vec2 nearest = vec2(9.0);
    for (int x = -1; x <= 1; x++) for (int y = -1; y <= 1; y++) for (int z = -1; z <= 1; z++)
    {
        vec3 neighbour = cell + vec3(x, y, z);
        vec3 spot = neighbour + 0.5 + 0.7 * (vec3(hash(neighbour), hash(neighbour + 7.3), hash(neighbour + 13.9)) - 0.5);
        float d = length(p - spot);
        if (d < nearest.x) nearest = vec2(d, nearest.x); else if (d < nearest.y) nearest.y = d;
    }
    return nearest;
}
