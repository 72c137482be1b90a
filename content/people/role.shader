// People and animals, in the colours of their vertices. They come after the land, so that they can fade before it.
[shader Brix/Role]
queue = 2200
tag RenderType = Opaque
_Color = 1 1 1 1
#include "role.glsl"
varying vec3 color;

[pass]
blend = alpha
depth = write

[vertex]
void main()
{
    vec4 world = worldPosition();
    color = litRole(vertexColor().rgb * _Color.rgb, world, worldNormal());
    show(world);
}

[fragment]
void main()
{
    pixel = finished(color) * _Alpha;
}
