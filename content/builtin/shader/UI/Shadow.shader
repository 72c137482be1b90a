// The shape of a picture alone, for what is not known yet.
[shader UI/Shadow]
_MainTex = white
_Color = 0.32 0.25 0.18 0.7

[shared]
varying vec2 uv;
varying float alpha;
varying vec4 world;

[pass]
blend = alpha
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    alpha = vertexColor().a;
    world = worldPosition();
    gl_Position = ViewProjection * world;
}

[fragment]
void main() { pixel = vec4(_Color.rgb, 1.0) * _Color.a * alpha * texture(_MainTex, uv).a * inMask(world); }
