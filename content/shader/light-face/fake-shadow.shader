// The shadow of a figure.
[shader Brix/Other/FakeShadow]
#include "fake-shadow.glsl"

[fragment]
void main() { pixel = shadow(); }
