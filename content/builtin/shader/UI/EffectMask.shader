// Particles in a screen, cut off at a rectangle of the world.
[shader UI/EffectMask]
_MainTex = white
_TintColor = 1 1 1 1
// 1 covers what lies behind, 0 adds light to it.
_Covers = 1
_MinX = -100000
_MaxX = 100000
_MinY = -100000
_MaxY = 100000

[shared]
varying vec2 uv;
varying vec4 color;
varying vec2 spot;

[pass]
blend = alpha
cull = none
depth = off

[vertex]
void main()
{
    vec4 world = worldPosition();
    uv = meshUv;
    color = vertexColor() * _TintColor;
    spot = world.xy;
    gl_Position = ViewProjection * world;
}

[fragment]
void main()
{
    vec2 inside = step(vec2(_MinX, _MinY), spot) * step(spot, vec2(_MaxX, _MaxY));
    pixel = tinted(texture(_MainTex, uv), color) * vec4(1.0, 1.0, 1.0, _Covers) * inside.x * inside.y;
}
