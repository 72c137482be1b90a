// One picture over the whole of another, tinted if a colour is given.
[shader Hidden/Copy]
_MainTex = white
_Color = 1 1 1 1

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
void main() { pixel = texture(_MainTex, uv) * _Color; }
