// The bright air around a lamp. It turns to the camera, and stands a little before its lamp.
[shader Level/Halo]
batch = no
#include "spot.glsl"

[vertex]
void main()
{
    vec3 around = transpose(mat3(View)) * meshPosition * length(World[0].xyz);
    shine(vec4(World[3].xyz + around + normalize(CameraPosition.xyz - World[3].xyz) * 0.8, 1.0), vec4(1.0));
}
