// A round spot of light that is added to the picture, in the colour of its material. A shader adds where its quad lies.
_Color = 1 1 1 1
// The share of it that is there in full daylight.
_ByDay = 0
_GameTime = 1

[shared]
varying vec2 spot;
varying vec3 color;

#ifdef VERTEX
void shine(vec4 world, vec4 tint)
{
    spot = meshUv * 2.0 - 1.0;
    float strength = mix(1.0, _ByDay, smoothstep(0.45, 0.9, _GameTime));
    color = _Color.rgb * tint.rgb * (_Color.a * tint.a * strength);
    // What is dark costs no pixels.
    gl_Position = strength > 0.0 ? ViewProjection * world : vec4(2.0, 2.0, 2.0, 1.0);
}
#else
void main()
{
    float near = max(1.0 - dot(spot, spot), 0.0);
    pixel = vec4(color * near * near * near, 0.0);
}
#endif

[pass]
blend = add
cull = none
depth = test
