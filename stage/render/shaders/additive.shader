// Light that adds up: sparks, glows, rays.
[shader Particles/Additive]
queue = 3000
_MainTex = white
_Color = 1 1 1 1

[shared]
varying vec2 uv;
varying vec4 color;

[pass]
blend = add
cull = none
depth = test

[vertex]
void main()
{
    uv = meshUv;
    color = vertexColor() * _Color;
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main() { pixel = tinted(texture(_MainTex, uv), color); }
