// Lines on a surface that a device has found; its edge fades.
in vec2 at;
in vec3 place;
out vec4 result;
uniform vec4 _GridColor, _UvRotation;
void main()
{
    float turn = radians(_UvRotation.x);
    vec2 cell = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * place.xz * 5.0;
    vec2 line = abs(fract(cell) - 0.5) / max(fwidth(cell), 0.0001);
    float drawn = 1.0 - clamp(min(line.x, line.y) - 0.5, 0.0, 1.0);
    result = vec4(_GridColor.rgb, at.x * (0.08 + 0.5 * drawn));
}
