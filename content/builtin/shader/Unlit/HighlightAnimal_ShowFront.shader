// The chosen animal: bright, and in front of everything else on the farm.
[shader Unlit/HighlightAnimal_ShowFront]
queue = 3001
_MainTex = white
_Color = 1 1 1 1

[shared]
varying vec2 uv;
varying vec4 color;

[pass]
blend = alpha
cull = back
depth = write

[vertex]
void main()
{
    uv = meshUv;
    color = vertexColor() * _Color;
    gl_Position = ViewProjection * worldPosition();
#ifdef SKINNED
    color.rgb *= lightOn(worldNormal());
#endif
    // Only its own parts hide each other.
    gl_Position.z = (0.01 * gl_Position.z / gl_Position.w - 0.98) * gl_Position.w;
}

[fragment]
void main()
{
    vec4 texel = tinted(texture(_MainTex, uv), color);
    pixel = vec4(mix(texel.rgb, vec3(1.0, 0.98, 0.86) * texel.a, 0.25), texel.a);
}
