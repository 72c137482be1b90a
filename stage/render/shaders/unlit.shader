[shader Unlit/Color]
queue = 2000
keywords = FOG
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
    uv = tiledUv(_MainTexTiling);
    color = vertexColor() * _Color;
    gl_Position = ViewProjection * worldPosition();
    distance = gl_Position.w;
}

[fragment]
void main()
{
    pixel = vec4(texture(_MainTex, uv).rgb * color.rgb, 1.0);
    pixel.rgb = inFog(pixel.rgb, 1.0, distance);
}
