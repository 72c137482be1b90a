// Eyes and mouth, drawn on a thin shell over the head. _FaceIndex: 0 friendly, 1 laughing, 2 startled.
[shader Models/Face]
queue = 2210
batch = no
_FaceIndex = 0
#include "role.glsl"
varying vec3 spot;
varying vec3 lit;

[pass]
blend = alpha
depth = write

[vertex]
void main()
{
    spot = meshPosition;
    vec4 world = worldPosition();
    lit = min(litRole(vec3(1.15), world, worldNormal()), 1.0);
    show(world);
}

[fragment]
bool inOval(vec2 at, vec2 radius) { return length(at / radius) < 1.0; }

void main()
{
    vec2 eye = vec2(abs(spot.x) - 0.1, spot.y - 0.225), mouth = vec2(spot.x, spot.y - 0.145);
    bool isLaughing = _FaceIndex == 1.0, isStartled = _FaceIndex == 2.0;
    bool inEye = isLaughing
        ? inOval(eye, vec2(0.045, 0.04)) && !inOval(eye + vec2(0.0, 0.02), vec2(0.04, 0.04)) && eye.y > -0.005
        : inOval(eye, isStartled ? vec2(0.038, 0.05) : vec2(0.028, 0.042));
    bool inMouth = isStartled
        ? inOval(mouth + vec2(0.0, 0.02), vec2(0.025, 0.03))
        : mouth.y < 0.0 && inOval(mouth, vec2(0.05, isLaughing ? 0.055 : 0.032)) && (isLaughing || !inOval(mouth, vec2(0.045, 0.016)));
    if (spot.z < 0.0 || !(inEye || inMouth))
        discard;

    bool inGlint = !isLaughing && inOval(eye - vec2(-0.007, 0.018), vec2(0.011));
    pixel = finished(lit * (inMouth ? vec3(0.8, 0.31, 0.24) : inGlint ? vec3(1.0) : vec3(0.23, 0.15, 0.13))) * _Alpha;
}
