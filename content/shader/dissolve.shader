// A picture burns away and lets see what lies behind it.
[shader Hidden/Dissolve]
_MainTex = white
_DissolveTex = white
_DissolveNoise = grey
_DissolveAmount = 0
_DissolveColor = 1 0 0 1
_DissolveColor2 = 1 0.62 0 1

#include "whole-picture.glsl"

[fragment]
void main()
{
    const float edge = 0.12;
    // How long this place still holds; the noise and the edge must both be gone at the end.
    float left = texture(_DissolveNoise, uv).r - (_DissolveAmount * (1.0 + edge) - edge);
    vec3 picture = texture(_DissolveTex, uv).rgb;
    vec3 glow = mix(_DissolveColor2.rgb, _DissolveColor.rgb, clamp(left / edge, 0.0, 1.0));
    vec3 burning = left > edge || _DissolveAmount <= 0.0 ? picture : glow;
    pixel = vec4(left > 0.0 ? burning : texture(_MainTex, uv).rgb, 1.0);
}
