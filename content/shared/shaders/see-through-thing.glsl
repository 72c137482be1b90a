// A tree, wall or house that one sees through, as far as the shader's "_Alpha" says.
queue = 3000
tag RenderType = Transparent
_MainTex = white
// Makes it solid again, from 0 to 1.
_transFactor = 0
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
#else
vec4 seen() { return finished(color * texture(_MainTex, uv).rgb) * mix(_Alpha, 1.0, _transFactor); }
#endif
#include "see-through.glsl"
