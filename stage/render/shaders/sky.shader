// What stands behind everything when a camera clears to the sky.
[shader Hidden/Sky]
batch = no

[shared]
varying vec3 direction;
uniform vec4 _SkyTop;
uniform vec4 _SkyHorizon;

[pass]
cull = none
depth = test

[vertex]
void main()
{
    gl_Position = vec4(meshPosition.xy, 1.0, 1.0);
    bool isFlat = Projection[3][3] == 1.0;
    // Without perspective there is no horizon: the colours run from the lower edge to the upper one.
    direction = isFlat ? vec3(0.0, meshUv.y * 0.4, 1.0)
        : transpose(mat3(View)) * vec3(meshPosition.xy / vec2(Projection[0][0], Projection[1][1]), -1.0);
}

[fragment]
void main()
{
    // The air gets clear fast above the horizon.
    float height = max(normalize(direction).y, 0.0);
    pixel = vec4(mix(_SkyTop.rgb, _SkyHorizon.rgb, exp(-6.0 * height)), 1.0);
}
