// The light that goes with the hero at night. The texture has its wide, dim part in green and its bright middle in red.
[shader Brix/Effect/Probe]
batch = no
_MainTex = black
_dark = 0
_Light = 1
_GameTime = 0
_Reach = 6
_Color = 0.5 0.4 0.22 1

[shared]
varying vec2 uv;

[pass]
blend = add
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = ViewProjection * (World[3] + vec4(meshPosition.x, 0.0, meshPosition.y, 0.0) * _Reach);
}

[fragment]
void main()
{
    vec2 parts = texture(_MainTex, uv).rg;
    // It comes with the dark, not at a blow.
    pixel = vec4(_Color.rgb * mix(_dark * parts.g, _Light, parts.r) * (1.0 - smoothstep(0.3, 0.98, _GameTime)), 0.0);
}
