// Trees, walls and houses, in the colours of their vertices.
[shader Level/Thing]
queue = 2000
tag RenderType = Opaque
#include "thing.glsl"
varying vec3 color;

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    color = litThing(world);
    show(world);
}

[fragment]
void main()
{
    pixel = finished(color);
}
