// An after-image: a figure of glass, clearer the darker its vertices are.
[shader Acts/Ghost]
queue = 3000
_Color = 1 1 1 1

[shared]
varying vec4 color;

[pass]
blend = alpha
depth = test

[vertex]
void main()
{
    vec4 world = worldPosition();
    float edge = 1.0 - abs(dot(worldNormal(), normalize(CameraPosition.xyz - world.xyz)));
    color = vec4(mix(_Color.rgb, vec3(1.0), edge * edge * 0.8), 1.0) * _Color.a * (0.55 + 0.45 * edge) * vertexColor().r;
    // A little behind where it stands, so that a fresh one does not veil the figure itself.
    gl_Position = ViewProjection * (world + vec4(normalize(world.xyz - CameraPosition.xyz) * 0.3, 0.0));
}

[fragment]
void main() { pixel = color; }
