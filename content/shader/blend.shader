// The view behind a window, out of focus: blurred along one axis after the other.
[shader Hidden/Blend]
_MainTex = white

[shared]
varying vec2 uv;
#include "blur.glsl"

[pass across]
blend = none
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = vec4(meshPosition, 1.0);
}

[fragment]
void main() { pixel = blurred(uv, vec2(PictureSize.z, 0.0)); }

[pass up]
blend = none
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = vec4(meshPosition, 1.0);
}

[fragment]
void main() { pixel = blurred(uv, vec2(0.0, PictureSize.w)); }
