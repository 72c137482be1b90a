// The view through a spyglass: round, a little larger, and bent towards its rim.
[shader Brix/ImageEffect/Telescope]
_MainTex = white
_BackgroundColor = 0 0 0 1

#include "whole-picture.glsl"

[fragment]
void main()
{
    vec2 away = uv - 0.5;
    float radius = length(away * PictureSize.xy) / (0.47 * min(PictureSize.x, PictureSize.y));
    vec4 seen = texture(_MainTex, 0.5 + away * (0.6 + 0.15 * min(radius * radius, 1.0)));
    float rim = max(smoothstep(0.7, 1.0, radius) * 0.45, smoothstep(0.98, 1.0, radius));
    pixel = vec4(mix(seen.rgb, _BackgroundColor.rgb, rim), seen.a);
}
