// A figure once more, pressed along the sunlight onto the level ground at the height of its feet.
[shader sf/planar-shadow]
queue = 2450
batch = no
keywords = LIGHT_FACE_ON
_ShadowColor = 0.1 0.12 0.2 0.36

[shared]
flat varying vec3 depthSlope;

[pass]
blend = alpha
depth = once

[vertex]
void main()
{
    // A little above the ground, which is seldom quite level.
    float height = World[3].y + 0.05;
    vec3 world = worldPosition().xyz;
    // A low sun would draw it out of sight.
    vec2 lean = _LightDirection.xz / max(-_LightDirection.y, 0.5);
    world.xz += lean * max(world.y - height, 0.0);
    gl_Position = ViewProjection * vec4(world.x, height, world.z, 1.0);

    // How the depth of that ground runs over the picture.
    vec4 east = ViewProjection[0], north = ViewProjection[2], middle = ViewProjection * vec4(World[3].x, height, World[3].z, 1.0);
    vec3 across = cross(east.xyw, north.xyw);
    depthSlope = (east.z * cross(north.xyw, middle.xyw) + north.z * cross(middle.xyw, east.xyw) + middle.z * across) / dot(across, middle.xyw);
}

[fragment]
void main()
{
    // Every triangle has to find the very same depth for a pixel, or some would darken it again.
    gl_FragDepth = dot(depthSlope, vec3(gl_FragCoord.xy * PictureSize.zw * 2.0 - 1.0, 1.0)) * 0.5 + 0.5;
    pixel = tinted(vec4(1.0), _ShadowColor);
#ifdef LIGHT_FACE_ON
    // The light face lays a soft shadow in the same place.
    pixel *= 0.5;
#endif
}
