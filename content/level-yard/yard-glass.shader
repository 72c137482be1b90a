// Coloured glass. It writes no depth: what is drawn later lies over it, wherever that stands.
[shader Level/Glass]
_Color = 1 1 1 1
#include "level.glsl"
varying vec3 normal;
varying vec3 lit;

[pass]
blend = alpha
depth = test

[vertex]
void main()
{
    vec4 world = worldPosition();
    normal = mat3(View) * worldNormal();
    lit = lightAt(world, vec3(0.0, 1.0, 0.0));
    show(world);
}

[fragment]
void main()
{
    vec3 facing = normalize(normal);
    float gleam = smoothstep(0.955, 0.98, dot(facing, vec3(-0.42, 0.5, 0.757)));
    pixel = finished(mix(_Color.rgb * (0.62 + 0.38 * facing.z), vec3(1.0), gleam) * lit) * mix(1.0, _Color.a, facing.z);
}
