// A picture that crumbles away from a moment on, with edges that glow.
[shader UI/Disappear]
_MainTex = white
_Color = 1 1 1 1
_EdgeColor = 1 0.6 0.2 1
_StartTime = 0
_Duration = 1.2
_GrainSize = 14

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
float hash(vec2 at) { return fract(sin(dot(at, vec2(127.1, 311.7))) * 43758.5453); }

float noise(vec2 at)
{
    vec2 cell = floor(at), f = fract(at);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), f.x), mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), f.x), f.y);
}

void main()
{
    vec4 texel = tinted(texture(_MainTex, uv), color) * inMask(world);
    vec2 at = world.xy / _GrainSize;
    float grain = noise(at) * 0.65 + noise(at * 2.7) * 0.35;
    float left = grain - (Time.x - _StartTime) / _Duration * 1.15 + 0.15;
    float edge = smoothstep(0.14, 0.0, left) * step(_StartTime + 0.02, Time.x);
    pixel = vec4(mix(texel.rgb, _EdgeColor.rgb * texel.a, edge), texel.a) * smoothstep(0.0, 0.03, left);
}
