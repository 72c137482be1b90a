// Lays what was drawn over the picture of the device's camera, which is cut to fill the screen.
[shader Brix/CameraBlend]
_BGTexture = black
// The left, right, bottom and top of the device's picture.
property uvOffset = 0 1 0 1
_MainTex = white
#include "whole-picture.glsl"

[fragment]
void main()
{
    vec2 stretch = vec2(textureSize(_MainTex, 0)) / vec2(textureSize(_BGTexture, 0));
    vec2 place = 0.5 + (uv - 0.5) * stretch / max(stretch.x, stretch.y);
    vec4 drawn = texture(_MainTex, uv);
    pixel = vec4(drawn.rgb + texture(_BGTexture, mix(uvOffset.xz, uvOffset.yw, place)).rgb * (1.0 - drawn.a), 1.0);
}
