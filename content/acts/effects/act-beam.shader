// A band of light: white in its middle, and swelling where its texture is bright.
[shader Acts/Beam]
queue = 3000
_MainTex = white
_MainTexTiling = 1 1 0 0
_Color = 1 1 1 1

[shared]
varying vec2 uv;

[pass]
blend = alpha
cull = none
depth = test

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main()
{
    float swell = 0.55 + 0.45 * texture(_MainTex, fract(uv * _MainTexTiling.xy + _MainTexTiling.zw)).r;
    float core = clamp(1.0 - abs(uv.x * 2.0 - 1.0) / swell, 0.0, 1.0);
    float cover = smoothstep(0.0, 0.5, core) * smoothstep(0.0, 0.05, min(uv.y, 1.0 - uv.y)) * _Color.a;
    pixel = vec4(mix(_Color.rgb, vec3(1.0), smoothstep(0.55, 0.95, core)), 1.0) * cover;
}
