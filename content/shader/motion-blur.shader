// What was seen before stays for a while, above all at the edges of the view.
[shader Brix/ImageEffect/MotionBlur]
_MainTex = white
_LastTex = black
_MaskTex = white

#include "whole-picture.glsl"

[fragment]
void main()
{
    pixel = mix(texture(_MainTex, uv), texture(_LastTex, uv), texture(_MaskTex, uv).r * 0.85);
}
