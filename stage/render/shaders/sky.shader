// What stands behind everything when a camera clears to the sky.
[shader Hidden/Sky]
batch = no

[shared]
varying vec2 uv;
uniform vec4 _SkyTop;
uniform vec4 _SkyHorizon;

[pass]
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = vec4(meshPosition, 1.0);
}

[fragment]
void main() { pixel = vec4(mix(_SkyHorizon.rgb, _SkyTop.rgb, smoothstep(0.1, 1.0, uv.y)), 1.0); }
