// The chosen building: it lights up and fades again, be it a sprite or a model.
[shader Sprites/Diffuse-Blink]
queue = 3000
_MainTex = white
_Color = 1 1 1 1
_BlinkSpeed = 1.6

[shared]
varying vec2 uv;
varying vec4 color;

#ifdef VERTEX
void stand()
{
    uv = meshUv;
    color = vertexColor() * _Color;
    gl_Position = ViewProjection * worldPosition();
#ifdef SKINNED
    // As any figure on the farm, it stands where its object is, and only its own parts hide each other.
    color.rgb *= lightOn(worldNormal());
    gl_Position.z = mix((ViewProjection * World[3]).z, gl_Position.z, 0.02);
#endif
}
#endif

[pass near]
color = no
cull = none
depth = write

[vertex]
void main() { stand(); }

[fragment]
void main()
{
    if (texture(_MainTex, uv).a < 0.99)
        discard;
    pixel = vec4(0.0);
}

[pass]
blend = alpha
cull = none
depth = test

[vertex]
void main() { stand(); }

[fragment]
void main()
{
    vec4 texel = tinted(texture(_MainTex, uv), color);
    float glow = 0.5 - 0.5 * cos(Time.w * _BlinkSpeed * 6.2832);
    pixel = vec4(mix(texel.rgb, vec3(1.0, 0.98, 0.86) * texel.a, 0.12 + 0.28 * glow), texel.a);
}
