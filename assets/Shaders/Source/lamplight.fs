// The light of one lamp on a surface; or, weighted by it, where in the room the lamp is.
in vec3 place, normal;
out vec4 result;
uniform vec4 _AreaSize, _AreaRefPoint, _GILightIntensity, _GILightColor, _GILightPlace;
void main()
{
    vec3 way = _GILightPlace.xyz - place;
    float far = min(length(way) / max(_GILightPlace.w, 0.001), 1.0);
    float light = _GILightIntensity.x * (1.0 - far * far) * max(dot(normalize(normal), normalize(way + vec3(0.0, 0.0001, 0.0))), 0.0);
#ifdef POSITION
    vec3 inRoom = (_GILightPlace.xyz - _AreaRefPoint.xyz) / max(_AreaSize.xyz, 0.001);
    result = vec4(vec3(1.0 + inRoom.x, inRoom.y, 1.0 + inRoom.z) * min(light, 1.0), 1.0);
#else
    result = vec4(_GILightColor.rgb * light, 1.0);
#endif
}
