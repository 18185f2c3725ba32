in vec3 rest, place, normal;
in vec4 marks;
in vec2 inner;
out vec4 result;

uniform vec4 outline;
uniform float time;
uniform vec3 flash;                 // light that effects throw on it
uniform float rayLight;             // lightning of the weather

uniform vec4 _Color;                // tint and opacity
uniform vec4 _Mirror;
uniform vec4 _HitColor;             // colour and strength of the flash when hit, healed or frozen
uniform mat4 _ColorSpaceMtx;
uniform vec4 _MaskColor1, _MaskColor2, _MaskColor3, _MaskColor4, _MaskColor5, _MaskColor6;
uniform vec4 _Skin;                 // kind (0 smooth, 1 fur, 2 scales, 3 stone, 4 wood), strength, gloss, softness of colour edges
uniform vec4 _Pattern;              // kind (0 none, 1 spots, 2 stripes, 3 bands, 4 cracks), scale, amount, colour
uniform vec4 _PatternOver;          // colour that wears the pattern
uniform vec4 _Ragged;               // unevenness of colour edges
uniform vec4 _Height;               // lowest and highest point of the model
uniform vec4 _LightFakeDirection;    // towards a light of its own
uniform vec4 _AerialColor, _AerialColorEnabled, _AerialColorBaseDistance, _AerialColorDistance, _AerialColorPower, _AerialColorOpacity;
uniform vec4 _Eye;                  // pupil (0 round, 1 slit, 2 bead, 3 shining), upper lid, slant of the lid, closed
uniform vec4 _MoodLid;              // what a mood adds to lid and slant
uniform vec4 _FresnelColor;
#ifdef EMBERS
uniform vec4 _AlphaColor, _Embers;  // how much of it is seen now, and how strong it is
#endif
uniform vec4 _UsingOldFresnel, _FresnelScale, _FresnelPow, _FresnelGhostScale, _EmissiveVal, _LightShadeVal;
#ifdef STONEWAKE_BLEND_TEXTURES
uniform vec4 _BlendInfo;            // amount, below, above, brightness
uniform vec4 _BlendColor;
uniform sampler2D _BlendDiffuseTex;
#endif

#include air.glsl
#include light.glsl
#include noise.glsl

float cut(float inside, float softness)
{
    float width = max(max(fwidth(inside) * 0.8, softness), 1e-5);
    return smoothstep(-width, width, inside);
}

// White is a blow and covers nearly everything. Colours help or hold: a light wash over what is there.
vec4 hitFlash()
{
    float tinted = 1.0 - min(min(_HitColor.r, _HitColor.g), _HitColor.b);
    return vec4(mix(_HitColor.rgb, vec3(1.0), 0.45 * tinted), _HitColor.a * (1.0 - 0.35 * tinted));
}

// Everything that happens to a whole model: tints, glows, flashes, ghosts.
vec4 finished(vec3 colour, vec3 n, vec3 view, float opacity)
{
#if defined(STONEWAKE_BLEND_TEXTURES) && !defined(EYES)     // the eyes look out of it
    float grown = clamp(_BlendInfo.x * 1.6 - 0.6 * noise(rest * 5.0) - 0.25 * (1.0 - n.y), 0.0, 1.0);
    vec3 cover = texture(_BlendDiffuseTex, abs(fract(rest.xy * 0.7 + rest.z * 0.3) * 2.0 - 1.0)).rgb * mix(vec3(1.0), _BlendColor.rgb * 1.6, 0.55);
    colour = mix(colour, cover * (0.55 + 0.65 * dot(colour, vec3(0.3, 0.55, 0.15))), smoothstep(0.05, 0.45, grown) * 0.92);
#endif
    colour = (_ColorSpaceMtx * vec4(colour, 1.0)).rgb;
    float rim = 1.0 - clamp(dot(n, view), 0.0, 1.0);
    if (_UsingOldFresnel.x > 0.5) colour += _FresnelColor.rgb * _FresnelScale.x * pow(rim, max(_FresnelPow.x, 0.01));
#ifdef GHOST
    colour = mix(colour, vec3(0.62, 0.78, 1.0), 0.55) + vec3(0.5, 0.7, 1.0) * pow(rim, 2.0) * _FresnelGhostScale.x;
    opacity *= 0.35 + 0.65 * rim;
#endif
    colour *= _Color.rgb;
    colour += flash * (0.25 + 0.75 * pow(rim, 3.0) + 0.35 * colour) + rayLight * vec3(0.30, 0.34, 0.42);
    float far = clamp(length(place - eye) / max(_AerialColorBaseDistance.x * _AerialColorDistance.x, 0.01) - 1.0, 0.0, 1.0);
    colour = mix(colour, _AerialColor.rgb, pow(far, max(_AerialColorPower.x, 0.01)) * _AerialColorOpacity.x * _AerialColorEnabled.x);
    colour = softened(haze(colour, place));
    // Light and eyes stay visible in the flash.
    vec4 struck = hitFlash();
    vec3 hit = struck.rgb * (0.45 + 0.75 * dot(colour, vec3(0.30, 0.55, 0.15))) + 0.18;
#ifdef GHOST
    float strength = sqrt(max(_Color.a, 0.0));                  // a ghost is thin enough by itself
#else
    float strength = _Color.a;
#endif
    return vec4(mix(colour, hit, struck.a * 0.8), opacity * strength * mirrored(_Mirror, place));
}

#ifdef EYES
void main()
{
    vec2 p = marks.xy;
    float side = marks.z;
    float nose = -p.x * side;                         // 1 at the corner next to the nose
    float edge = length(p);
    vec3 iris = _MaskColor1.rgb, line = mix(_MaskColor6.rgb, vec3(0.10, 0.06, 0.14), 0.5);
    vec3 n = normalize(normal), view = normalize(eye - place);

    // Lids are not drawn: where a lid covers the eye, the skin behind it shows.
    if (_Eye.w > 0.5)
    {
        float curve = p.y + 0.12 - 0.38 * p.x * p.x;  // a content, upward bent line
        float lash = min(0.095 * (1.0 - 0.5 * abs(p.x)) - abs(curve), 0.80 - abs(p.x));
        result = finished(line, n, view, cut(lash, 0.0));
        if (result.a < 0.02) discard;
        return;
    }

    vec3 colour;
    vec2 shift = p + vec2(0.10 * side, 0.02);         // both eyes look a little inwards
    if (_Eye.x > 2.5) colour = _MaskColor5.rgb * (1.05 - 0.25 * edge) + 0.12 * (1.0 - edge);
    else if (_Eye.x > 1.5) colour = mix(vec3(0.09, 0.06, 0.13), iris * 0.75, 0.75 - 0.75 * smoothstep(-0.95, 0.25, p.y));
    else
    {
        vec3 white = vec3(0.99, 0.98, 0.97) * mix(vec3(1.0), vec3(0.76, 0.76, 0.90), smoothstep(0.15, 0.95, p.y));
        float disc = length(shift * vec2(1.0, 0.90));
        vec3 coloured = mix(iris * mix(1.45, 0.72, smoothstep(-0.65, 0.45, p.y)), iris * 0.35, smoothstep(0.62, 0.80, disc));
        colour = mix(white, coloured, cut(0.80 - disc, 0.0));
        float pupil = _Eye.x > 0.5 ? 0.20 - abs(shift.x) - 0.30 * shift.y * shift.y : 0.50 - disc;
        colour = mix(colour, vec3(0.07, 0.04, 0.10), cut(pupil, 0.0));
    }
    if (_Eye.x < 2.5)
    {
        float shine = 0.27 - length(p - vec2(-0.26, 0.36)), small = 0.13 - length(p - vec2(0.28, -0.36));
        colour = mix(colour, vec3(1.0), max(cut(shine, 0.0), cut(small, 0.0) * 0.85));
    }
    vec2 lid = _Eye.yz + _MoodLid.xy;
    float covered = p.y - (1.0 - lid.x * 2.0 - nose * lid.y - 0.16 * p.x * p.x);
    colour = mix(colour, line, cut(covered + 0.15, 0.0));
    colour = mix(colour, line, cut(edge - mix(0.93, 0.84, smoothstep(-0.1, 0.6, p.y)), 0.0));
    result = finished(colour, n, view, 1.0 - cut(covered, 0.0));
    if (result.a < 0.02) discard;
}
#else
float patternInside(vec3 p)
{
    float s = _Pattern.y;
    if (_Pattern.x < 1.5) return _Pattern.z - cells(p * s).x;
    if (_Pattern.x < 2.5) return _Pattern.z - abs(fract(p.z * s + noise(p * 3.0) * 0.9) - 0.5) * 2.0 - max(0.0, 0.25 - normal.y) * 0.8;
    if (_Pattern.x < 3.5) return _Pattern.z - abs(fract(p.y * s + noise(p * 2.0) * 0.3) - 0.5) * 2.0;
    vec2 c = cells(p * s);
    return _Pattern.z - (c.y - c.x);
}

// A little hand-made unevenness keeps large areas from looking like plastic.
float relief()
{
    if (_Skin.x < 0.5) return noise(rest * 5.0) - 0.5;
    if (_Skin.x < 1.5) return (noise(rest * vec3(34.0, 9.0, 34.0)) - 0.5) * 1.5 + noise(rest * 6.0) - 0.5;
    if (_Skin.x < 2.5) { vec2 c = cells(rest * 11.0); return smoothstep(0.0, 0.35, c.y - c.x) * 0.9 - 0.6; }
    if (_Skin.x < 3.5) return (noise(rest * 7.0) - 0.5) * 1.3 + (noise(rest * 24.0) - 0.5) * 0.9;
    return (noise(rest * vec3(22.0, 3.0, 22.0)) - 0.5) * 2.0;
}

void main()
{
    float soft = _Skin.w;
    vec4 areas = marks;
#ifndef PLAIN
    if (_Ragged.x > 0.0) areas.xy += _Ragged.x * (noise(rest * vec3(26.0, 15.0, 26.0)) - 0.5);
#endif
    vec4 shown = vec4(cut(areas.x, soft), cut(areas.y, soft), cut(areas.z, soft), cut(areas.w, soft));
    float dark = cut(inner.x, 0.0), glow = shown.w;
    vec3 colour = mix(_MaskColor1.rgb, _MaskColor2.rgb, shown.x);
    colour = mix(colour, _MaskColor3.rgb, shown.y);
    colour = mix(colour, _MaskColor4.rgb, shown.z);
    colour = mix(colour, _MaskColor5.rgb, shown.w);
    colour = mix(colour, _MaskColor6.rgb, dark);
    if (_Pattern.x > 0.5)
    {
        float worn = _PatternOver.x < 0.5 ? 1.0 - max(max(max(shown.x, shown.y), max(shown.z, shown.w)), dark) : shown[int(_PatternOver.x) - 1];
        if (worn > 0.01)
        {
            float inside = cut(patternInside(rest), 0.02) * worn;
            vec3 colours[6] = vec3[](_MaskColor1.rgb, _MaskColor2.rgb, _MaskColor3.rgb, _MaskColor4.rgb, _MaskColor5.rgb, _MaskColor6.rgb);
            colour = mix(colour, colours[int(_Pattern.w)], inside);
            if (int(_Pattern.w) == 4) glow = max(glow, inside);
        }
    }
    vec3 view = normalize(eye - place);
    if (outline.x > 0.0)
    {
        vec3 line = mix(colour * colour * 0.42, vec3(0.10, 0.06, 0.16), 0.45) * _Color.rgb;
        vec4 struck = hitFlash();
        result = vec4(mix(haze(line, place), struck.rgb, struck.a), _Color.a);
        return;
    }

    vec3 n = normalize(normal);
#ifndef PLAIN
    colour *= 1.0 + relief() * 0.16 * _Skin.y * (1.0 - glow);
#endif
    // Darker towards the feet, lighter towards the head.
    float up = clamp((rest.y - _Height.x) / (_Height.y - _Height.x), 0.0, 1.0);
    colour *= mix(vec3(0.84, 0.80, 0.92), vec3(1.05, 1.05, 1.02), smoothstep(0.0, 0.75, up));

    float open = inner.y;
    vec3 from = _LightFakeDirection.w > 0.5 ? normalize(_LightFakeDirection.xyz) : sun;
    float lit = smoothstep(0.34, 0.72, dot(n, from) * 0.5 + 0.5) * smoothstep(0.05, 0.62, open);
    vec3 light = shaded(colour, n, view, open, lit, 0.5, vec3(0.0), open);
    light += colour * vec3(0.09, 0.11, 0.16) * max(n.y, 0.0);
    float shine = pow(max(dot(n, normalize(view + from)), 0.0), mix(12.0, 90.0, _Skin.z)) * lit;
    light += vec3(1.0, 0.98, 0.92) * (smoothstep(0.35, 0.75, shine) * 0.55 + shine * 0.10) * _Skin.z;

    vec3 own = _MaskColor5.rgb;
    vec3 shining = mix(own * own * 0.95, own, smoothstep(-0.01, 0.12, max(marks.w, glow - shown.w))) * (1.02 + 0.10 * sin(time * 2.5 + rest.y * 4.0)) + 0.10 * max(dot(n, view), 0.0);
#ifdef EMBERS
    // Heat wanders upwards through whatever glows.
    if (glow > 0.01)
    {
        float heat = 0.6 * noise(rest * 5.0 - vec3(0.0, time * 1.1, 0.0)) + 0.4 * noise(rest * 11.0 - vec3(time * 0.3, time * 2.0, 0.0));
        float change = smoothstep(0.25, 0.75, heat) * 2.0 - 1.0;
        vec3 alive = change < 0.0 ? shining * mix(vec3(1.0), vec3(0.74, 0.36, 0.22), -change) : shining + vec3(0.30, 0.24, 0.12) * change;
        shining = mix(shining, alive, _Embers.x * _AlphaColor.x);
    }
#endif
    light = mix(light, shining, glow * 0.85 * _EmissiveVal.x);
#ifdef PLAIN
    // Instead of a second drawing for the outline.
    light = mix(mix(colour * colour * 0.42, vec3(0.10, 0.06, 0.16), 0.45), light, smoothstep(0.10, 0.26, dot(n, view)));
#endif
    result = finished(light * (1.0 - 0.15 * _LightShadeVal.x), n, view, 1.0);
}
#endif
