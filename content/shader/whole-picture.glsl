// All of an image effect but its [fragment]: one pass over the whole picture, with uv from its lower left.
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
