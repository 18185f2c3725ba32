layout(location = 0) in vec3 vertexPosition;
layout(location = 2) in vec2 vertexPlaces;
uniform mat4 toPicture;
out vec2 at;
void main()
{
    at = vertexPlaces;
    gl_Position = toPicture * vec4(vertexPosition, 1.0);
}
