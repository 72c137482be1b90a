// The light on people and animals. Included like level.glsl, in its place.
keywords = NORMAL_ON
_Alpha = 1
// Lifts them out of a dark scene.
_RoleLightAdjust = 0
// The light of the area that they stand in.
_LColor = 0 0 0 0
// How much of the sun a shadow surface takes away.
_ShadowSurfaceLight = 0
// Two lights that go with the hero: one brightens the faces, the other makes highlights.
_PointLight = 0 0 0 0
_SpecLight = 0 0 0 0
#include "level.glsl"

#ifdef VERTEX
vec3 litRole(vec3 color, vec4 world, vec3 normal)
{
    vec3 toLamp = _PointLight.xyz - world.xyz;
    float near = clamp(2.0 - length(toLamp) / 7.0, 0.0, 1.0);
    float facing = max(dot(normal, normalize(toLamp)), 0.0) * near;
    vec3 lit = daylight(normal, 1.0 - _ShadowSurfaceLight) + lamplight(lightUv(world)) + vec3(1.0, 0.85, 0.65) * facing * (0.3 - 0.2 * _GameTime);
    color *= lit * max(brightness() + _RoleLightAdjust, 0.0) + _LColor.rgb * _LColor.a;
#ifdef NORMAL_ON
    vec3 between = normalize(normalize(_SpecLight.xyz - world.xyz) - CameraForward.xyz);
    color += tone() * (0.12 * near * brightness() * pow(max(dot(normal, between), 0.0), 16.0));
#endif
    return color;
}
#endif
