// A figure made of one stuff, with light on its edges: ice as it stands here, gold or stone with other colours.
[shader sf/role-Glaze]
queue = 2000
_MainTex = white
_GlazeColor = 0.42 0.74 0.98 1
_RimColor = 0.9 0.98 1 1

[shared]
varying vec3 color;

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    vec3 normal = worldNormal();
    // The figure's own colours shine through as light and dark.
    float brightness = 0.5 + 0.6 * dot(vertexColor().rgb, vec3(0.3, 0.55, 0.15));
    float edge = 1.0 - abs(dot(normal, normalize(CameraPosition.xyz - world.xyz)));
    color = mix(_GlazeColor.rgb * brightness * lightOn(normal), _RimColor.rgb, edge * edge * _RimColor.a);
    gl_Position = ViewProjection * world;
}

[fragment]
void main()
{
    pixel = vec4(color, 1.0);
}
