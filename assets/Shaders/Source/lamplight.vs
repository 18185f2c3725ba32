layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec3 vertexNormal;
uniform mat4 toPicture, toPlace;
out vec3 place, normal;
void main()
{
    place = (toPlace * vec4(vertexPosition, 1.0)).xyz;
    normal = mat3(toPlace) * vertexNormal;
    gl_Position = toPicture * vec4(place, 1.0);
}
