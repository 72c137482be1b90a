[shader Hidden/GradientRamp]
_MainTex = white
#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    float level = dot(seen.rgb, vec3(0.3, 0.59, 0.11));
    vec3 dark = mix(vec3(0.2, 0.1, 0.25), vec3(0.8, 0.38, 0.25), smoothstep(0.15, 0.55, level));
    pixel = vec4(mix(dark, vec3(1.0, 0.96, 0.82), smoothstep(0.5, 0.9, level)), seen.a);
}
