// The default of everything on a canvas.
[shader UI/Default]
queue = 3000
_MainTex = white
_Color = 1 1 1 1

[shared]
varying vec2 uv;
varying vec4 color;
varying vec4 world;

[pass]
blend = alpha
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    color = vertexColor() * _Color;
    world = worldPosition();
    gl_Position = ViewProjection * world;
}

[fragment]
void main() { pixel = tinted(texture(_MainTex, uv), color) * inMask(world); }
