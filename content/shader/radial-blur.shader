// The picture rushes outwards from its middle.
[shader Filters/RadialBlur]
_MainTex = white
_Value = 0.125

#include "whole-picture.glsl"

[fragment]
void main()
{
    const int taps = 8;
    // Neighbours begin at different places, which turns the steps between the taps into grain.
    float begin = fract(dot(gl_FragCoord.xy, vec2(0.7549, 0.5698)));
    vec4 sum = vec4(0.0);
    for (int i = 0; i < taps; i++)
        sum += texture(_MainTex, mix(uv, vec2(0.5), _Value * (float(i) + begin) / float(taps)));
    pixel = sum / float(taps);
}
