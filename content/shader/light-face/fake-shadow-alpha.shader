// The shadow of a figure whose texture has holes.
[shader Brix/Other/FakeShadowAlpha]
_MainTex = white
_Cutoff = 0.5
#include "fake-shadow.glsl"

[fragment]
void main()
{
    if (texture(_MainTex, uv).a < _Cutoff)
        discard;

    pixel = shadow();
}
