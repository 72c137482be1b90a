// Another view comes over the present one.
[shader Brix/ImageEffect/CutscenesEffect]
_MainTex = white
_2ndTex = clear
_lerp = 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 other = texture(_2ndTex, uv);
    pixel = mix(texture(_MainTex, uv), vec4(other.rgb, 1.0), clamp(_lerp, 0.0, 1.0));
}
