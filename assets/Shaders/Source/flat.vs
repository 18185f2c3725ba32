layout(location = 0) in vec3 vertexPosition;
layout(location = 2) in vec2 vertexPlaces;
uniform mat4 toPicture, toPlace;
out vec2 at;
out vec3 place;
out vec4 seen;
void main()
{
    at = vertexPlaces;
    place = (toPlace * vec4(vertexPosition, 1.0)).xyz;
    seen = gl_Position = toPicture * vec4(place, 1.0);
}
