layout(location = 0) in vec3 vertexPosition;
layout(location = 2) in vec2 vertexPlaces;
layout(location = 4) in vec4 vertexColour;
uniform mat4 toPicture;
out vec2 at;
out vec4 tint;
void main()
{
    at = vertexPlaces;
    tint = vertexColour;
    gl_Position = toPicture * vec4(vertexPosition, 1.0);
}
