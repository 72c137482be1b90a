// Trees, walls and houses, in the colours of their vertices.
[shader Level/Thing]
queue = 2000
keywords = FOG
tag RenderType = Opaque
_Color = 1 1 1 1

[shared]
#include "level.glsl"
varying vec3 color;

[pass]

[vertex]
void main()
{
    color = vertexColor().rgb * _Color.rgb * lightOn(worldNormal());
    show(worldPosition());
}

[fragment]
void main()
{
    pixel = finished(color);
}
