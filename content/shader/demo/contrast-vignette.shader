[shader Hidden/ContrastVignette]
_MainTex = white
#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec3 color = mix(seen.rgb, smoothstep(0.0, 1.0, seen.rgb), 0.5);
    pixel = vec4(color * (1.0 - 0.65 * smoothstep(0.25, 0.75, length(uv - 0.5))), seen.a);
}
