// The colours go out as in the evening: red first, blue last.
[shader Filters/RGBColor]
_MainTex = white
_Value = 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    pixel = vec4(seen.rgb * pow(vec3(clamp(1.0 - _Value, 0.0, 1.0)), vec3(1.15, 1.0, 0.55)), seen.a);
}
