// One picture over the whole of another.
[shader Hidden/Copy]
_MainTex = white

[shared]
varying vec2 uv;

[pass]
blend = none
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = vec4(meshPosition, 1.0);
}

[fragment]
void main() { pixel = texture(_MainTex, uv); }
