// A spot of light as its quad lies: a light shape on the layer of the light face, a firefly on any other.
[shader Level/Spot]
#include "spot.glsl"

[vertex]
void main() { shine(worldPosition(), vertexColor()); }
