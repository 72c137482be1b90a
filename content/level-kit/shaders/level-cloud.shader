// A cloud's sprite in the light of the hour.
[shader Level/Cloud]
_MainTex = white
#include "level.glsl"
varying vec2 uv;
varying vec4 color;

[pass]
blend = alpha
cull = none
depth = test

[vertex]
void main()
{
    uv = meshUv;
    color = vertexColor() * vec4(tone() * min(brightness(), 1.0), 1.0);
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main() { pixel = tinted(texture(_MainTex, uv), color); }
