in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform float share;
void main() { result = vec4(texture(picture, at).rgb, share); }
