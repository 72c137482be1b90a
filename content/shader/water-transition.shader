// The picture seen through rippling water: the noise pushes it about by its red and its green.
[shader Brix/WaterTransition]
_MainTex = white
_NoiseTex = grey
_NoiseFactor = 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    // To and fro over the noise, which has no need to fit together at its borders that way.
    vec2 place = abs(fract(uv * vec2(0.5, 0.8) + vec2(0.03, 0.12) * Time.x) * 2.0 - 1.0);
    vec2 push = texture(_NoiseTex, place).rg - 0.5;
    vec4 seen = texture(_MainTex, uv + push * _NoiseFactor * 0.6);
    pixel = vec4(mix(seen.rgb, vec3(0.45, 0.78, 0.92), _NoiseFactor * (0.8 + push.x * 2.0)), seen.a);
}
