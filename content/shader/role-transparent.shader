// A figure that fades away.
[shader Brix/Role Transparent]
queue = 3000
tag RenderType = Transparent
_Color = 1 1 1 1
#include "role.glsl"
varying vec3 color;

#ifdef VERTEX
void main()
{
    vec4 world = worldPosition();
    color = litRole(vertexColor().rgb * _Color.rgb, world, worldNormal());
    show(world);
}
#else
vec4 seen() { return finished(color) * max(_Alpha, 0.0); }
#endif
#include "see-through.glsl"
