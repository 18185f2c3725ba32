layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexPlaces;      // area of the dark colour, openness
layout(location = 3) in vec4 vertexExtras;      // areas of the other colours; eyes: place on the disc, side
layout(location = 5) in vec4 vertexBones;
layout(location = 6) in vec4 vertexShares;

uniform mat4 toPicture;
uniform vec4 bones[192];                        // three rows for each bone
uniform float fewBones;                         // 1: only the two strongest count
uniform vec4 outline;                           // width in pixels, size of the picture, size of a pixel one unit away; width 0 draws the surface

uniform vec4 _Mirror;               // height, reach and end of what a floor mirrors; zero elsewhere

out vec3 rest, place, normal;
out vec4 marks;
out vec2 inner;

void main()
{
    ivec4 b = ivec4(vertexBones + 0.5) * 3;
    vec4 s = vertexShares;
    if (fewBones > 0.5) s.zw = vec2(0.0);
    s /= max(s.x + s.y + s.z + s.w, 0.001);
    vec4 x = bones[b.x] * s.x + bones[b.y] * s.y, y = bones[b.x + 1] * s.x + bones[b.y + 1] * s.y, z = bones[b.x + 2] * s.x + bones[b.y + 2] * s.y;
    if (fewBones < 0.5)
    {
        x += bones[b.z] * s.z + bones[b.w] * s.w;
        y += bones[b.z + 1] * s.z + bones[b.w + 1] * s.w;
        z += bones[b.z + 2] * s.z + bones[b.w + 2] * s.w;
    }
    vec4 at = vec4(vertexPosition, 1.0);
    place = vec3(dot(x, at), dot(y, at), dot(z, at));
    normal = normalize(vec3(dot(x.xyz, vertexNormal), dot(y.xyz, vertexNormal), dot(z.xyz, vertexNormal)));
#ifdef WRAPS
    place += normal * 0.012;                    // lies on what it covers
#endif
    rest = vertexPosition;
    marks = vertexExtras;
    inner = vertexPlaces;
    if (_Mirror.x > 0.0) place.y *= _Mirror.x;
    gl_Position = toPicture * vec4(place, 1.0);

    if (outline.x > 0.0)
    {
        vec4 ahead = toPicture * vec4(place + normal * 0.01, 1.0);
        vec2 direction = ahead.xy / ahead.w - gl_Position.xy / gl_Position.w;
        direction = normalize(direction * outline.yz + vec2(1e-6));
        gl_Position.xy += direction * outline.x * 2.0 / outline.yz * gl_Position.w;
        // A little farther away: the line shows wherever a part stands out this much from what is behind it.
        float w = gl_Position.w, farther = 0.045 + 5.0 * outline.x * outline.w * w;
        gl_Position.z = w + (gl_Position.z - w) * w / (w + farther);
    }
}
