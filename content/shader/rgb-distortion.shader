// Red and blue drift apart while the picture burns out to white.
[shader Filters/RGBDistortion]
_MainTex = white
_Distortion = 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec2 drift = (uv - 0.5) * _Distortion * 0.06;
    vec4 seen = texture(_MainTex, uv);
    vec3 split = vec3(texture(_MainTex, uv + drift).r, seen.g, texture(_MainTex, uv - drift).b);
    pixel = vec4(mix(split, vec3(1.0), clamp(_Distortion, 0.0, 1.0)), seen.a);
}
