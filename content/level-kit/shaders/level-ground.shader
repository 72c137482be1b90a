// Grass in the colours of the vertices, and earth where their alpha is above one half.
[shader Level/Ground]
queue = 2100
keywords = FOG
tag RenderType = Opaque
// Blades of grass in red, pebbles in green; its tiling counts in units of the world.
_MainTex = grey
_MainTexTiling = 1 1 0 0
_Earth = 0.85 0.72 0.5 1

[shared]
#include "level.glsl"
varying vec4 places;
varying vec4 grass;
varying vec3 earth;

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    places = vec4(world.xz * _MainTexTiling.xy + _MainTexTiling.zw, lightmapUv());
    vec3 light = lightOn(worldNormal());
    grass = vec4(meshColor.rgb * light, meshColor.a);
    // Earth has the same light and dark patches as the grass.
    earth = _Earth.rgb * light * (0.78 + 0.38 * meshColor.r);
    show(world);
}

[fragment]
void main()
{
    vec2 grain = texture(_MainTex, places.xy).rg - 0.5;
    float bare = grass.a - 0.5 - grain.r * 0.12;
    // The grass stands a hand high over the earth, and shades its edge.
    vec3 trodden = earth * (min(0.8 + bare * 1.8, 1.0) + grain.g * 0.5);
    vec3 color = mix(grass.rgb * (1.0 + grain.r * 0.5), trodden, clamp(bare * 45.0, 0.0, 1.0));
    pixel = finished(color * texture(_Lightmap, places.zw).rgb);
}
