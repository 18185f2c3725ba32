#version 330
layout(location = 0) in vec3 place;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec2 maskPlace;
uniform mat4 view;
out vec2 at;
out vec4 tint;
out vec2 maskAt;
void main() {
    at = texturePlace;
    tint = colour;
    maskAt = maskPlace;
    gl_Position = view * vec4(place, 1.0);
}
