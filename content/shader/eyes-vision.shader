// Heavy lids open and close, and what is seen between them swims.
[shader Filters/EyesVision]
_MainTex = white
_TimeX = 0

#include "whole-picture.glsl"

[fragment]
void main()
{
    const float blink = 3.1;
    float open = sqrt(abs(sin(_TimeX / blink * 3.14159)));
    vec2 away = uv * 2.0 - 1.0;
    float lid = open * (0.75 - 0.42 * away.x * away.x);
    vec2 swim = vec2(0.03 * (1.0 - open) + 0.003, 0.0);
    vec4 seen = (texture(_MainTex, uv + swim) + texture(_MainTex, uv - swim)) * 0.5;
    pixel = vec4(mix(seen.rgb, vec3(0.07, 0.02, 0.02), smoothstep(lid - 0.22, lid, abs(away.y))), seen.a);
}
