[shader Hidden/FastBloom]
_MainTex = white
#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec2 reach = vec2(float(textureSize(_MainTex, 0).y) / float(textureSize(_MainTex, 0).x), 1.0) * 0.004;
    vec3 glow = vec3(0.0);
    // Along a spiral, so that few looks cover the disc.
    for (float look = 1.0; look <= 10.0; look++)
        glow += max(texture(_MainTex, uv + vec2(cos(look * 2.4), sin(look * 2.4)) * sqrt(look) * reach).rgb - 0.55, 0.0);
    pixel = vec4(1.0 - (1.0 - seen.rgb) * (1.0 - glow * 0.15), seen.a);
}
