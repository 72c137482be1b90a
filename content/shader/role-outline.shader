// A bright rim around a figure: the inside of a slightly larger one.
[shader sf/role-Outline]
queue = 2100
_OutlineColor = 1 0.93 0.55 1
_OutlineWidth = 0.035

[pass]
cull = front

[vertex]
void main()
{
    vec3 world = worldPosition().xyz + worldNormal() * _OutlineWidth;
    // Pushed back along the line of sight, so that the rim of an arm does not lie across the body.
    world += normalize(world - CameraPosition.xyz) * 0.2;
    gl_Position = ViewProjection * vec4(world, 1.0);
}

[fragment]
void main()
{
    pixel = vec4(_OutlineColor.rgb, 1.0);
}
