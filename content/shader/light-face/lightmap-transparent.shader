// A thing that one sees through: only its nearest surface shows, not those within it.
[shader Brix/Lightmap Transparent]
queue = 3000
tag RenderType = Transparent
_MainTex = white
_Alpha = 0.35
#include "thing.glsl"
varying vec3 color;
varying vec2 uv;

#ifdef VERTEX
void main()
{
    vec4 world = worldPosition();
    color = litThing(world);
    uv = meshUv;
    show(world);
}
#endif

[pass depth]
depth = write
color = no

[fragment]
void main() { pixel = vec4(0.0); }

[pass color]
blend = alpha
depth = test

[fragment]
void main()
{
    pixel = finished(color * texture(_MainTex, uv).rgb) * _Alpha;
}
