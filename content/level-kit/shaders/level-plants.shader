// Grass and flowers: they sway in the wind, and lie down where somebody treads.
// A vertex's uv is its height above the root and the way to the root: 1024 times its x plus its z.
[shader Level/Plants]
queue = 2050
keywords = QUALITY_LOW
tag RenderType = Opaque
_GrassShader_ObstacleTex = clear
_GrassShader_ObstaclePos = 0 0 0 0
_GrassShader_WaveDistance = 1
_TerrainOffsetSize = 0 0 0 1
#include "level.glsl"
varying vec3 color;

[pass]
cull = none

[vertex]
void main()
{
    vec4 world = worldPosition();
    float height = meshUv.x;
    // All of a plant bends as its root says, or its petals would be torn apart. The root is kept off the borders of the traces' texels.
    float across = round(meshUv.y / 4.0) * 4.0;
    vec2 root = world.xz + vec2(across / 1024.0, meshUv.y - across) + 0.002;
    vec2 place = root - _TerrainOffsetSize.xz;
    // With a texture of traces the foot's place counts from the terrain's corner, without one from the world's origin.
    bool hasTraces = textureSize(_GrassShader_ObstacleTex, 0).x > 1;
    vec2 away = (hasTraces ? place : root) - _GrassShader_ObstaclePos.xz;
    float underfoot = clamp(1.5 - 1.5 * length(away) / _GrassShader_WaveDistance, 0.0, 1.0);
    float trodden = max(underfoot, textureLod(_GrassShader_ObstacleTex, place / max(_TerrainOffsetSize.w, 1.0), 0.0).a);
#ifdef QUALITY_LOW
    float wind = 0.0;
#else
    float wind = sin(Time.x * 2.1 + root.x * 0.9 + root.y * 0.5 + sin(root.x * 7.0 + root.y * 11.0));
#endif
    // Right under the foot they bend less to the side.
    world.xz += height * mix(vec2(0.16, 0.06) * wind, away / max(length(away), 0.7) * 0.8, trodden);
    world.y -= height * trodden * 0.7;

    vec3 sunlit = daylight(worldNormal(), 1.0) * shade(textureLod(_Lightmap, lightmapUv(), 0.0).rgb, clearOfFigures(shadowUv(world)));
    // Snow buries them from the root up.
    color = weathered(meshColor.rgb, world, vec3(0.0, 0.54 - height * 0.35, 0.0)) * (sunlit + lamplight(lightUv(world))) * brightness();
    show(world);
}

[fragment]
void main()
{
    pixel = finished(color);
}
