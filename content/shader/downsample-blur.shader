// A blur of nine taps, _Amount pixels of the smaller picture wide.
[shader Filters/DownsampleBlur]
_MainTex = white
_TimeX = 1
_Amount = 2
_ScreenResolution = 1 1 0 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec2 stride = _Amount * 0.6 / _ScreenResolution.xy;
    pixel = vec4(0.0);
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            pixel += texture(_MainTex, uv + vec2(x, y) * stride) * float((2 - abs(x)) * (2 - abs(y))) / 16.0;
}
