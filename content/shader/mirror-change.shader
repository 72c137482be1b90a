// Triangles in the colours of their corners, over a finished picture.
[shader Brix/MirrorChange]

[shared]
varying vec4 color;

[pass]
blend = alpha
cull = none
depth = off

[vertex]
void main()
{
    color = meshColor;
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main() { pixel = vec4(color.rgb * color.a, color.a); }
