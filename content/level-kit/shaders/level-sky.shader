// The sky of a level: blue by day, golden at sunset, deep by night.
[shader Level/Sky]
batch = no
#include "level.glsl"
varying vec3 direction;
flat varying vec3 top;
flat varying vec3 horizon;
uniform vec4 _SkyTop;
uniform vec4 _SkyHorizon;

[pass]
blend = none
cull = none
depth = test

[vertex]
void main()
{
    gl_Position = vec4(meshPosition.xy, 1.0, 1.0);
    direction = transpose(mat3(View)) * vec3(meshPosition.xy / vec2(Projection[0][0], Projection[1][1]), -1.0);
    top = _SkyTop.rgb * tone() * tone() * brightness();
    horizon = mix(_SkyHorizon.rgb * tone(), vec3(1.0, 0.7, 0.45), sunset()) * brightness();
}

[fragment]
void main()
{
    pixel = vec4(mix(top, horizon, exp(-6.0 * max(normalize(direction).y, 0.0))), 1.0);
}
