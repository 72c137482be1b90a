// The picture is lit by itself, and towards a _Value2 of 1 by its brightness alone.
[shader Filters/HardLight]
_MainTex = white
_Value = 0
_Value2 = 0
_ScreenResolution = 1 1 0 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    // The light comes from the upper left, as everywhere: edges stand out.
    vec3 light = texture(_MainTex, uv + vec2(-1.0, 1.0) / _ScreenResolution.xy).rgb;
    light = mix(light, vec3(dot(light, vec3(0.299, 0.587, 0.114))), _Value2);
    vec3 lit = mix(2.0 * seen.rgb * light, 1.0 - 2.0 * (1.0 - seen.rgb) * (1.0 - light), step(0.5, light));
    pixel = vec4(mix(seen.rgb, lit, _Value), seen.a);
}
