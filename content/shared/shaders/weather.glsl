// Rain, snow and the flow on the levels' surfaces: a part of the shared code of level.glsl. Fair weather has none of it.

// Lays a texture to and fro, so that it has no seams.
vec2 seamless(vec2 place) { return abs(fract(place * 0.5) - 0.5) * 1.96 + 0.01; }

#ifdef RAIN_ON
uniform float _Lux_RainIntensity;
uniform float _RainRippleIntensity;
uniform samplerCube _Lux_CubeMap;
uniform sampler2D _Lux_RainRipples;
uniform sampler2D _WaterNormalTex;
uniform vec4 _WaterNormalTex_ST;

// The rain takes its whole intensity off the light face's scale, and lightning adds to what is left. The clouds soften both.
float overcast(float scale) { return scale + 0.74 * _Lux_RainIntensity - 0.45 * max(scale - 1.0 + _Lux_RainIntensity, 0.0); }

vec3 wet(vec3 color) { return mix(color, mix(color, color.ggg, 0.25) * vec3(0.72, 0.85, 1.05), _Lux_RainIntensity); }

vec3 mirroredSky(vec3 place, vec3 normal) { return textureLod(_Lux_CubeMap, reflect(place - CameraPosition.xyz, normal), 0.0).rgb; }

// How wet ground leans at a place. Where it leans along x, water gathers.
vec2 wetSlope(vec2 place) { return textureLod(_WaterNormalTex, seamless(place * 0.03 * _WaterNormalTex_ST.xy + _WaterNormalTex_ST.zw), 0.0).rg - 0.5; }

// 1 on the ring that a drop has just made.
float ripple(vec2 place)
{
    vec2 drop = textureLod(_Lux_RainRipples, place * 0.27, 0.0).rg;
    float age = fract(Time.x * 1.4 + drop.g);
    return max(1.0 - abs(1.0 - drop.r - age * 0.9) * 8.0, 0.0) * (1.0 - age) * _RainRippleIntensity * 10.0;
}
#else
float overcast(float scale) { return scale; }
#endif

#ifdef SNOW_ON
uniform float _Lux_SnowIntensity;
uniform vec4 _SnowColor;
uniform sampler2D _Lux_SnowAlbedo;
uniform sampler2D _Lux_SnowNormal;
#endif

#ifdef FOLW_ON
uniform float _FlowBeginTime;
uniform float _LevelLoadTime;
uniform float _FlowSpeed;
uniform float _FlowWidth;
uniform vec4 _FlowFromPos;

// The light of the waves that run out from one place, one every 120 units.
vec3 flow(vec4 world)
{
    float behind = (Time.x - _LevelLoadTime - _FlowBeginTime) * _FlowSpeed - distance(world.xz, _FlowFromPos.xz);
    float crest = max(1.0 - abs(mod(max(behind, 0.0), 120.0) / _FlowWidth - 1.0), 0.0);
    return vec3(0.3, 0.22, 0.07) * crest * crest;
}
#else
vec3 flow(vec4 world) { return vec3(0.0); }
#endif

// The colour of a thing or a plant at one of its vertices: wet and shining, or white on top.
vec3 weathered(vec3 color, vec4 world, vec3 normal)
{
#ifdef RAIN_ON
    color = mix(wet(color), mirroredSky(world.xyz, normal), 0.1 * _Lux_RainIntensity);
#endif
#ifdef SNOW_ON
    color = mix(color, _SnowColor.rgb * 0.87, smoothstep(0.0, 0.3, normal.y - 1.0 + 0.72 * _Lux_SnowIntensity));
#endif
    return color;
}

#ifdef FRAGMENT
// The colour of the ground at a pixel; it is bare from 0 to 1. Puddles stand on the earth, and snow lies longest on the grass.
vec3 weatheredGround(vec3 color, vec3 place, float bare)
{
#ifdef RAIN_ON
    vec2 slope = wetSlope(place.xz);
    float puddle = clamp((slope.x + 0.42 * bare + 0.12 * _Lux_RainIntensity - 0.52) * 30.0, 0.0, 1.0);
    float ring = ripple(place.xz);
    color = wet(color) * (1.0 - 0.2 * _Lux_RainIntensity * step(0.001, bare));
    color = mix(color, mirroredSky(place, normalize(vec3(slope.x * 0.4 + ring * 0.2, 1.0, slope.y * 0.4))) * vec3(0.72, 0.84, 0.98), puddle * 0.62 * _Lux_RainIntensity);
    color += ring * (0.13 + 0.3 * puddle) * _Lux_RainIntensity;
#endif
#ifdef SNOW_ON
    vec2 drift = textureLod(_Lux_SnowNormal, seamless(place.xz * 0.12), 0.0).rg - 0.5;
    vec4 grain = texture(_Lux_SnowAlbedo, place.xz * 0.3);
    vec3 snow = _SnowColor.rgb * 0.81 * grain.rgb / grain.a * (1.0 + drift.y * vec3(0.3, 0.22, 0.08)) + (grain.a - 0.5) * 0.25;
    color = mix(color, snow, 0.45 * _Lux_SnowIntensity);
    color = mix(color, snow, clamp((_Lux_SnowIntensity * 0.75 - 0.3 + drift.x - 0.36 * bare) * 7.0, 0.0, 1.0));
#endif
    return color;
}

// The colour of a pond at a pixel: full of rings, or frozen over.
vec3 weatheredWater(vec3 color, vec3 place)
{
#ifdef RAIN_ON
    vec2 slope = wetSlope(place.xz + Time.x * 0.2);
    color = mix(wet(color), mirroredSky(place, normalize(vec3(slope.x, 1.0, slope.y))), 0.3 * _Lux_RainIntensity);
    color += ripple(place.xz) * 0.45 * _Lux_RainIntensity;
#endif
#ifdef SNOW_ON
    color = mix(color, _SnowColor.rgb * vec3(0.8, 0.92, 0.97), 0.6 * _Lux_SnowIntensity);
#endif
    return color;
}
#endif
