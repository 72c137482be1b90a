// A picture whose transparency stands in one channel of another texture.
[shader UI/Default-G]
_MainTex = white
_AlphaTex = white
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
void main()
{
    vec3 paint = texture(_MainTex, uv).rgb;
    pixel = tinted(vec4(paint, 1.0) * texture(_AlphaTex, uv).g, color) * inMask(world);
}
