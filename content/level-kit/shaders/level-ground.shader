// Grass in the colours of the vertices, and earth where their alpha is above one half.
[shader Level/Ground]
queue = 2100
keywords = SM_3_ON
tag RenderType = Opaque
// Blades of grass in red, pebbles in green; its tiling counts in units of the world.
_MainTex = grey
_MainTexTiling = 1 1 0 0
_Earth = 0.85 0.72 0.5 1
#include "level.glsl"
varying vec4 places;
varying vec4 grass;
varying vec3 sunlit;
varying vec3 spot;
varying vec2 shadowPlace;
#ifdef SM_3_ON
varying vec2 lightPlace;
#else
varying vec3 lamplit;
#endif

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    places = vec4(world.xz * _MainTexTiling.xy + _MainTexTiling.zw, lightmapUv());
    spot = world.xyz;
    grass = meshColor;
    sunlit = daylight(worldNormal(), 1.0) * brightness();
    shadowPlace = shadowUv(world);
#ifdef SM_3_ON
    lightPlace = lightUv(world);
#else
    lamplit = lamplight(lightUv(world)) * brightness();
#endif
    show(world);
}

[fragment]
void main()
{
#ifdef SM_3_ON
    vec3 lamplit = lamplight(lightPlace) * brightness();
    const vec2 blur = vec2(0.0018, 0.0008), across = vec2(-blur.y, blur.x);
    float isClear = (clearOfFigures(shadowPlace + blur) + clearOfFigures(shadowPlace - blur)
        + clearOfFigures(shadowPlace + across) + clearOfFigures(shadowPlace - across)) / 4.0;
#else
    float isClear = clearOfFigures(shadowPlace);
#endif
    vec2 grain = texture(_MainTex, places.xy).rg - 0.5;
    float bare = grass.a - 0.5 - grain.r * 0.12;
    // Earth has the same light and dark patches as the grass, which stands a hand high over it and shades its edge.
    vec3 trodden = _Earth.rgb * (0.78 + 0.38 * grass.r) * (min(0.8 + bare * 1.8, 1.0) + grain.g * 0.5);
    vec3 color = mix(grass.rgb * (1.0 + grain.r * 0.5), trodden, clamp(bare * 45.0, 0.0, 1.0));
    color = weatheredGround(color, spot, clamp(bare * 4.0, 0.0, 1.0));
    // Figures keep off some of the lamps' light too, or they would seem to hover in it.
    vec3 lamps = lamplit * mix(0.6, 1.0, isClear);
    pixel = finished(color * (sunlit * shade(texture(_Lightmap, places.zw).rgb, isClear) + lamps));
}
