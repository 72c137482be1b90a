// The inside of a ball of sky, with a bank of clouds all around.
[shader Level/Sky Ball]
queue = 2450
batch = no
#include "level.glsl"
varying vec3 direction;

[pass]
cull = front

[vertex]
void main()
{
    direction = meshPosition;
    gl_Position = ViewProjection * worldPosition();
}

[fragment]
void main()
{
    vec3 way = normalize(direction);
    float around = atan(way.x, way.z);
    float bank = 0.1 + 0.05 * sin(around * 3.0) + 0.045 * abs(sin(around * 7.0)) + 0.02 * abs(sin(around * 17.0 + 1.0));
    vec3 sky = mix(vec3(0.36, 0.66, 0.93), vec3(0.84, 0.94, 0.98), exp(-4.0 * max(way.y, 0.0)));
    pixel = vec4(mix(sky, vec3(1.0, 0.99, 0.96), smoothstep(0.004, 0.0, way.y - bank) * smoothstep(-0.02, bank, way.y)) * tone() * brightness(), 1.0);
}
