// One light for creatures, people and places: two soft tones, a warm lit side and a coloured, never grey, shaded side.
// "fill" is 0 for scenery; fighters get some light of their own, so that they stay the clearest things in the picture.
vec3 shaded(vec3 colour, vec3 n, vec3 view, float open, float lit, float fill, vec3 lamp, float rimOpen)
{
    float grey = dot(colour, vec3(0.30, 0.55, 0.15));
    vec3 rich = max(mix(vec3(grey), colour, 1.20), 0.0);
    vec3 dusk = mix(shade * (0.86 + 0.24 * n.y), vec3(0.66, 0.60, 0.80), fill);
    vec3 result = mix(rich * dusk, colour * mix(sunColour * 1.08, vec3(1.10, 1.07, 1.00), fill), lit);
    // Skin and leaves let some light through where the shadow begins.
    result += rich * vec3(0.15, 0.05, 0.02) * lit * (1.0 - lit) * 4.0;
    result *= mix(vec3(0.62, 0.57, 0.68), vec3(1.0), smoothstep(0.0, 0.95, open));
    result += (colour * 0.8 + 0.12) * lamp;
    float rim = pow(1.0 - clamp(dot(n, view), 0.0, 1.0), 3.0) * smoothstep(-0.3, 0.8, n.y);
    return result + rimColour * rim * (0.16 + 0.40 * grey + 0.16 * fill) * rimOpen;
}

// Bright colours run softly into white instead of being cut off.
vec3 softened(vec3 colour)
{
    vec3 over = max(colour - 0.81, 0.0);
    return min(colour, 0.81) + 0.19 * (1.0 - exp(-over / 0.19));
}
