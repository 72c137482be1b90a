// A picture without its colours, for what cannot be had yet.
[shader UI/Gray]
_MainTex = white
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
    vec4 texel = tinted(texture(_MainTex, uv), color) * inMask(world);
    float light = dot(texel.rgb, vec3(0.3, 0.59, 0.11));
    // A little paler than the original, so that it steps back.
    pixel = vec4(mix(vec3(light), vec3(0.86) * texel.a, 0.35), texel.a);
}
