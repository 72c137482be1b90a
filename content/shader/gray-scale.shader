// The picture loses its colours.
[shader Filters/GrayScale]
_MainTex = white
_Value = 1

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    pixel = vec4(mix(seen.rgb, vec3(dot(seen.rgb, vec3(0.299, 0.587, 0.114))), _Value), seen.a);
}
