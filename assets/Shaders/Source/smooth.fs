in vec2 at;
out vec4 result;
#include edges.glsl
void main() { result = vec4(smoothed(at, 0.9, 0.7), 1.0); }
