// Sight narrows to a hole in a dark red veil. _Value is its radius, _Value2 the width of its edge.
[shader Filters/BloodVision]
_MainTex = white
_Value = 0.6
_Value2 = 0.3

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec2 away = uv * 2.0 - 1.0;
    float angle = atan(away.y, away.x);
    float ragged = length(away) * (1.0 + 0.05 * sin(angle * 7.0 + Time.w) + 0.03 * sin(angle * 13.0 - Time.w * 1.7));
    float veil = smoothstep(_Value - _Value2 * 0.5, _Value + _Value2 * 0.5 + 0.001, ragged);
    vec3 blood = vec3(0.62, 0.03, 0.04) * (0.25 + dot(seen.rgb, vec3(0.299, 0.587, 0.114))) * (1.35 - 0.6 * ragged);
    pixel = vec4(mix(seen.rgb, blood, veil), seen.a);
}
