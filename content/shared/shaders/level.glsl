// What all surfaces and figures of the walk-about levels share: how a colour gets its light, and what lies between it and the eye.
// It is included behind a shader's own properties, and opens the shared code.
// The start values hold where there is no light face, as in screens.
keywords = LIGHT_FACE_ON RAIN_ON SNOW_ON FOLW_ON
_LightFaceScale = 1
// How the light of the hour differs from middle grey.
_ClearColor = 0 0 0 0
// 1 by day, 0 by night.
_GameTime = 1
// For acts that dim everything.
property light = 1
// How many times darker one material is.
property lightTest = 1
_FogColor = 1 1 1 1
_FogIntensity = 0
_FogStart = 5
_FogEnd = 100
_FogHeight = 50

[shared]
// The shadows of figures in alpha, as the sun sees them, and the light shapes in colour, as seen from above.
uniform sampler2D _LightFace;
uniform mat4 _shadowViewProj;
uniform mat4 _texViewProj;

// The fog's own light, and in alpha how much of the surface it lets through.
varying vec4 fog;

#include "weather.glsl"

float brightness() { return max(overcast(_LightFaceScale), 0.0) * light / lightTest; }

// 1 while the sun is low and golden.
float sunset() { return smoothstep(0.3, 0.65, _GameTime) - smoothstep(0.72, 1.0, _GameTime); }

// The colour of the hour.
vec3 tone() { return 1.0 + 2.0 * _ClearColor.rgb; }

vec2 lightUv(vec4 world) { return (_texViewProj * world).xy * 0.5 + 0.5; }

vec2 shadowUv(vec4 world) { return (_shadowViewProj * world).xy * 0.5 + 0.5; }

// What the light shapes and the night probe add.
vec3 lamplight(vec2 uv)
{
#ifdef LIGHT_FACE_ON
    return 2.0 * max(textureLod(_LightFace, uv, 0.0).rgb - 0.5 - _ClearColor.rgb, 0.0);
#else
    return vec3(0.0);
#endif
}

// 0 in the shadow of a figure.
float clearOfFigures(vec2 uv)
{
#ifdef LIGHT_FACE_ON
    return textureLod(_LightFace, uv, 0.0).a;
#else
    return 1.0;
#endif
}

// What is left of the daylight in a painted shadow and in a figure's. Within the other a figure's is faint, but it keeps the feet on the ground.
// The moon's are paler.
vec3 shade(vec3 painted, float isClear)
{
    vec3 left = min(painted * mix(0.7, 1.0, isClear), mix(vec3(0.56, 0.65, 0.76), vec3(1.0), isClear));
    return mix(vec3(1.0), left, min(0.55 + 0.7 * _GameTime, 1.0));
}

#ifdef VERTEX
// Sun and sky on a surface that gets a share of the sun.
vec3 daylight(vec3 normal, float sunShare)
{
    vec3 sky = mix(_GroundLight, _SkyLight, normal.y * 0.5 + 0.5);
    vec3 sun = (lightOn(normal) - sky) * sunShare;
    return (sun * mix(vec3(1.04, 0.99, 0.92), vec3(1.6, 1.12, 0.55), sunset()) + sky) * tone();
}

// All the light on a surface on which no shadows fall.
vec3 lightAt(vec4 world, vec3 normal) { return (daylight(normal, 1.0) + lamplight(lightUv(world))) * brightness(); }

// Puts a vertex into the picture. The fog is thick below its height, and a thin haze above.
void show(vec4 world)
{
    gl_Position = ViewProjection * world;
    float way = max(gl_Position.w - _FogStart, 0.0) / max(_FogEnd - _FogStart, 0.01);
    float thickness = mix(0.035, 1.0, clamp((_FogHeight - world.y) / 1.5, 0.0, 1.0));
    float hidden = _FogColor.a * clamp(_FogIntensity * way * thickness, 0.0, 1.0);
    fog = vec4(_FogColor.rgb * tone() * mix(vec3(1.0), vec3(1.45, 1.05, 0.8), sunset()) * brightness() * hidden + flow(world), 1.0 - hidden);
}
#endif

#ifdef FRAGMENT
// The last step of every pixel.
vec4 finished(vec3 color) { return vec4(color * fog.a + fog.rgb, 1.0); }
#endif
