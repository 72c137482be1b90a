// Models: a texture times vertex colours in the light of the sun and the sky.
[shader Models/Lit]
queue = 2000
keywords = FOG FLAT
_MainTex = white
_MainTexTiling = 1 1 0 0
_Color = 1 1 1 1

[shared]
varying vec2 uv;
varying vec4 color;
varying float distance;

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    uv = tiledUv(_MainTexTiling);
    // The light is worked out a vertex: models are small on the screen, and every pixel counts.
    color = vertexColor() * _Color;
    color.rgb *= lightOn(worldNormal());
    gl_Position = ViewProjection * world;
#ifdef FLAT
    // On a map of sprites a figure stands where its object is, as a picture would; its own parts still hide each other.
    gl_Position.z = mix((ViewProjection * World[3]).z, gl_Position.z, 0.02);
#endif
    distance = gl_Position.w;
}

[fragment]
void main()
{
    pixel = vec4(texture(_MainTex, uv).rgb * color.rgb, 1.0);
    pixel.rgb = inFog(pixel.rgb, 1.0, distance);
}
