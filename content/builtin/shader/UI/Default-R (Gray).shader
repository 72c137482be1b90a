// A picture in grey whose transparency stands in one channel of another texture.
[shader UI/Default-R (Gray)]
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
    vec3 paint = vec3(dot(texture(_MainTex, uv).rgb, vec3(0.3, 0.59, 0.11)));
    pixel = tinted(vec4(paint, 1.0) * texture(_AlphaTex, uv).r, color) * inMask(world);
}
