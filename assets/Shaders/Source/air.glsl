// Light, sky and haze that everything in a place shares. x right, y up, z away from the viewer of the place.
uniform vec3 eye, sun, sunColour, shade, rimColour;
uniform vec3 fog;                   // begins, is full, thickness
uniform vec3 mist;                  // level, height, thickness
uniform sampler2D skyPicture;       // the painted sky in front of the camera
const vec4 skySpan = vec4(-0.88, -0.05, 0.88, 0.38);

// What a floor mirrors ends softly above it.
float mirrored(vec4 look, vec3 place)
{
    return look.x > 0.0 ? 1.0 - pow(clamp(place.y / (2.0 * max(look.y, 0.01)), 0.0, 1.0), max(look.z, 0.01)) : 1.0;
}

vec3 skyAt(vec3 way, float blur)
{
    vec2 p = way.xy / max(way.z, 0.15);
    return textureLod(skyPicture, clamp((p - skySpan.xy) / (skySpan.zw - skySpan.xy), 0.004, 0.996), blur).rgb;
}

// Far things take the colour of the sky behind them, so every distance has its own depth.
vec3 haze(vec3 colour, vec3 place)
{
    vec3 way = place - eye;
    float far = length(way);
    float amount = clamp((far - fog.x) / (fog.y - fog.x), 0.0, 1.0);
    amount = fog.z * amount * (1.4 - 0.4 * amount);
    float low = mist.z * clamp(1.0 - (place.y - mist.x) / mist.y, 0.0, 1.0) * smoothstep(17.0, 34.0, far);
    amount = clamp(amount + low * (1.0 - amount), 0.0, 1.0);
    return amount < 0.004 ? colour : mix(colour, skyAt(vec3(way.x, max(way.y, 0.015 * far), way.z), 5.5), amount);
}
