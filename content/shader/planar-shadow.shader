// A figure once more, pressed along the sunlight onto the level ground at the height of its feet.
[shader sf/planar-shadow]
queue = 2450
batch = no
keywords = LIGHT_FACE_ON
_ShadowColor = 0.1 0.12 0.2 0.36

[shared]
// From a place in the picture to steps east and north of the feet, and from those to depth and distance.
flat varying mat3 toGround;
flat varying mat3x2 toDepth;
// The eye's own depth and distance, and its height above the ground.
flat varying vec3 eye;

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

    vec4 east = ViewProjection[0], north = ViewProjection[2], feet = ViewProjection * vec4(World[3].x, height, World[3].z, 1.0);
    toGround = inverse(mat3(east.xyw, north.xyw, feet.xyw));
    toDepth = mat3x2(east.zw, north.zw, feet.zw);
    eye = vec3((ViewProjection * vec4(CameraPosition.xyz, 1.0)).zw, max(CameraPosition.y - height, 0.1));
}

[fragment]
// How steeply the real ground may rise around the feet without hiding the shadow.
const float Rise = 0.5;

void main()
{
    // Every triangle has to find the very same depth for a pixel, or some would darken it again.
    vec3 ground = toGround * vec3(gl_FragCoord.xy * PictureSize.zw * 2.0 - 1.0, 1.0);
    ground /= ground.z;
    vec2 depth = mix(toDepth * ground, eye.xy, min(Rise * length(ground.xy) / eye.z, 0.5));
    gl_FragDepth = depth.x / depth.y * 0.5 + 0.5;
    pixel = tinted(vec4(1.0), _ShadowColor);
#ifdef LIGHT_FACE_ON
    // The light face lays a soft shadow in the same place.
    pixel *= 0.5;
#endif
}
