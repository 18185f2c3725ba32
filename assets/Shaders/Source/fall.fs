// Something thick that runs down. The picture lies on its side and moves along: red is how thick it is, green where there is any.
in vec2 at;                         // up, across
in vec3 place;
out vec4 result;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Low, _High;
#include air.glsl
void main()
{
    vec2 seen = textureLod(_MainTex, fract(at * _MainTex_ST.xy + _MainTex_ST.zw), 0.0).rg;
    if (seen.y < 0.01) discard;
    vec3 colour = mix(_Low.rgb, _High.rgb, seen.x);
    // It shines a little by itself, so the haze doesn't cover it all.
    result = vec4(mix(haze(colour, place), colour, 0.6), seen.y * (1.0 - smoothstep(0.7, 1.0, at.x)));
}
