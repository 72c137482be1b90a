// The world as a ghost sees it: pale, cool and glowing.
[shader Brix/ImageEffect/Soul]
_MainTex = white
_Cool = 0.62 0.78 0.95

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec2 texel = PictureSize.zw * 4.0;
    vec3 around = texture(_MainTex, uv + texel).rgb + texture(_MainTex, uv - texel).rgb
        + texture(_MainTex, uv + vec2(texel.x, -texel.y)).rgb + texture(_MainTex, uv + vec2(-texel.x, texel.y)).rgb;
    float light = dot(mix(seen.rgb, around / 4.0, 0.5), vec3(0.299, 0.587, 0.114));
    vec3 ghost = _Cool * (light * 1.15 + 0.08);
    float edge = smoothstep(0.5, 1.2, length(uv * 2.0 - 1.0));
    pixel = vec4(mix(mix(seen.rgb, ghost, 0.85), _Cool * 0.25, edge * 0.7), seen.a);
}
