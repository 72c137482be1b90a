// A figure's portrait: lit from the viewer's upper left, whatever light and fog the scene has.
[shader Brix/UI Role]
queue = 2000
_MainTex = white
_Color = 1 1 1 1

[shared]
varying vec2 uv;
varying vec3 color;

[pass]

[vertex]
void main()
{
    float sun = dot(mat3(View) * worldNormal(), normalize(vec3(-0.5, 0.6, 0.7)));
    uv = meshUv;
    color = (vertexColor() * _Color).rgb * mix(vec3(0.62, 0.62, 0.72), vec3(1.1, 1.06, 0.98), sun * 0.5 + 0.5);
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main() { pixel = vec4(texture(_MainTex, uv).rgb * color, 1.0); }
