[shader Hidden/SunShafts]
_Sun = -0.2 1.2
_MainTex = white
#include "whole-picture.glsl"

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec2 toSun = _Sun - uv;
    float open = 0.0;
    for (float look = 1.0; look <= 8.0; look++)
        open += smoothstep(0.45, 0.85, texture(_MainTex, uv + toSun * look * 0.02).g);
    float rays = 0.6 + 0.4 * sin(atan(toSun.y, -toSun.x) * 38.0);
    float shaft = (0.3 + open * 0.07) * rays * max(1.5 - length(toSun), 0.0);
    pixel = vec4(mix(seen.rgb, vec3(1.0, 0.95, 0.75), shaft), seen.a);
}
