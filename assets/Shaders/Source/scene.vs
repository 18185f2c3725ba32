layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexPlaces;      // sway in the wind (-1: land)
layout(location = 3) in vec4 vertexExtras;      // light of lamps, openness
layout(location = 4) in vec4 vertexColour;      // paint, own light

uniform mat4 toPicture, toPlace;
uniform float time;

uniform vec4 _Mirror;               // height, reach and end of what a floor mirrors; zero elsewhere

out vec3 place, normal, lamp;
out vec4 paint;
out float open, land;

void main()
{
    place = (toPlace * vec4(vertexPosition, 1.0)).xyz;
    float sway = max(vertexPlaces.x, 0.0);
    place += vec3(sin(time * 1.7 + place.x * 0.7 + place.z * 0.4), 0.0, 0.6 * cos(time * 1.3 + place.x * 0.5)) * sway;
    normal = mat3(toPlace) * vertexNormal;
    paint = vertexColour;
    lamp = vertexExtras.rgb;
    open = vertexExtras.a;
    land = vertexPlaces.x < -0.5 ? 1.0 : 0.0;
    if (_Mirror.x > 0.0) place.y *= _Mirror.x;
    gl_Position = toPicture * vec4(place, 1.0);
}
