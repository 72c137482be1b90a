// Adds a picture to the colour of the light face, and leaves the shadows in its alpha alone.
[shader Hidden/Projected Light]
_MainTex = white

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
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main() { pixel = vec4(texture(_MainTex, uv).rgb * 0.35, 0.0); }
