// A pond. The alpha of its vertices grows from one tenth at the shore to the deep.
[shader Level/Water]
queue = 2060
keywords = QUALITY_HIGH
tag RenderType = Opaque
_Shallow = 0.58 0.88 0.85 1
_Deep = 0.24 0.64 0.82 1
#include "level.glsl"
varying vec3 color;
varying vec3 lit;
varying vec3 spot;
// How far the foam reaches out, and two sets of ripples.
varying vec3 waves;

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    float time = Time.x;
    float swell = sin(world.x * 1.3 + time * 0.7) + sin(world.z * 1.7 - time * 0.5);
    lit = lightAt(world, vec3(0.0, 1.0, 0.0)) * mix(vec3(1.0), textureLod(_Lightmap, lightmapUv(), 0.0).rgb, 0.6);
    color = mix(_Shallow.rgb, _Deep.rgb, smoothstep(0.1, 0.7, meshColor.a + swell * 0.03));
    // It mirrors the evening sky.
    color = mix(color, vec3(0.42, 0.56, 1.1), sunset() * 0.45);
    waves = vec3(meshColor.a + swell * 0.008, world.z * 1.1 + swell * 0.22 + time * 0.06, world.x * 0.45 + sin(world.z * 2.3) * 0.4 - time * 0.05);
    spot = world.xyz;
    show(world);
}

[fragment]
void main()
{
    vec2 crests = abs(fract(waves.yz) - 0.5);
    float glint = clamp((0.055 - crests.x - crests.y * crests.y * 1.1) * 40.0, 0.0, 0.4);
#ifdef QUALITY_HIGH
    // Sparks of sunlight, bright enough to glow.
    vec2 sparks = abs(fract(waves.yz * vec2(2.3, 5.1) + Time.x * vec2(-0.11, 0.07)) - 0.5);
    glint += clamp((0.12 - sparks.x - sparks.y) * 16.0, 0.0, 1.0) * max(1.0 - crests.x * 5.0, 0.0);
#endif
    float foam = clamp((0.15 - waves.x) * 70.0, 0.0, 0.8);
    pixel = finished(weatheredWater(mix(color, vec3(0.97, 1.0, 1.0), max(glint, foam)), spot) * lit);
}
