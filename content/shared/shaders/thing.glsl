// The light on trees, walls and houses, solid or not.
_Color = 1 1 1 1
// The light of an area.
_LColor = 0 0 0 0
#include "level.glsl"

#ifdef VERTEX
vec3 litThing(vec4 world)
{
    vec3 normal = worldNormal();
    return weathered(vertexColor().rgb * _Color.rgb, world, normal) * (lightAt(world, normal) + _LColor.rgb * _LColor.a);
}
#endif
