// A plant in the wind: its foot stands, its tips sway, and a gust now and then leans all of it over.
[shader Sprites/DefaultLeaf]
queue = 3000
_MainTex = white
_Color = 1 1 1 1
_UvRect = 0 0 1 1

[shared]
varying vec2 uv;
varying vec4 color;
varying float height;
// Seconds by which each plant is ahead of the others.
uniform float random;

[pass]
blend = alpha
cull = none
depth = test

[vertex]
void main()
{
    uv = meshUv;
    color = vertexColor() * _Color;
    height = (meshUv.y - _UvRect.y) / (_UvRect.w - _UvRect.y);
    float gust = 0.5 + 0.5 * sin(Time.x * 0.37 + random);
    vec4 world = worldPosition();
    world.x += height * height * (0.012 + 0.03 * gust) * sin(Time.x * 1.9 + random);
    gl_Position = ViewProjection * world;
}

[fragment]
void main()
{
    // The leaves tremble, each height in its own time, by no more than a pixel or two.
    float tremble = height * 0.006 * (_UvRect.z - _UvRect.x) * sin(Time.x * 3.1 + random + height * 9.0);
    pixel = tinted(texture(_MainTex, vec2(clamp(uv.x + tremble, _UvRect.x, _UvRect.z), uv.y)), color);
}
