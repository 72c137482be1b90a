// The edges of the view turn red in the rhythm of a heart.
[shader Brix/ImageEffect/LowHP]
_MainTex = white
_EdgeColor = 0.8 0.06 0.04

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    // Two beats a second, the first one harder.
    float beat = fract(Time.w);
    float pulse = max(exp(-beat * 7.0), 0.6 * exp(-abs(beat - 0.3) * 10.0));
    vec2 side = abs(uv * 2.0 - 1.0);
    float edge = pow(clamp(length(pow(side, vec2(4.0))), 0.0, 1.0), 1.6);
    // The colour is taken out before the red comes in, or green fields would turn brown.
    vec3 drained = mix(seen.rgb, seen.rrr, edge);
    pixel = vec4(mix(drained, _EdgeColor, edge * (0.65 + 0.3 * pulse)), seen.a);
}
