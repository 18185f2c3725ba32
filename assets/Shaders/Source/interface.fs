#version 330
in vec2 at;
in vec4 tint;
in vec2 maskAt;
uniform sampler2D picture;
uniform sampler2D mask;
uniform mat4 colours;
uniform vec4 added;
uniform vec2 blur;
#ifdef GRADIENTS
uniform sampler2D gradients;
uniform vec2 row;                   // index, count
#endif
out vec4 result;
void main() {
    vec4 seen = texture(picture, at);
#ifdef MATRIX
    if (blur != vec2(0.0)) {
        seen *= 0.25;
        for (int i = 0; i < 8; i++) {
            vec2 way = vec2(cos(float(i) * 0.7854), sin(float(i) * 0.7854));
            seen += texture(picture, at + way * blur) * 0.09375;
        }
    }
#endif
#ifdef PLAIN_ALPHA
    seen.rgb *= seen.a;
#endif
#ifdef GRADIENTS
    vec4 along = vec4(seen.rgb / max(seen.a, 0.001), seen.a);
    vec3 painted = vec3(0.0);
    float all = 0.0;
    for (int i = 0; i < GRADIENTS; i++) {
        float part = max(along[i], 0.001);
        painted += texture(gradients, vec2(along[i], (row.x + (float(i) + 0.5) / float(GRADIENTS)) / row.y)).rgb * part;
        all += part;
    }
    seen.rgb = painted / all * seen.a;
#endif
    seen *= tint;
#ifdef MATRIX
    seen.rgb = (colours * vec4(seen.rgb / max(seen.a, 0.001), 1.0)).rgb + added.rgb;
    seen.rgb = clamp(seen.rgb, 0.0, 1.0) * seen.a;
#endif
#ifdef MASK
    seen *= texture(mask, maskAt).a;
#endif
    result = seen;
}
