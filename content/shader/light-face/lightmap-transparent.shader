[shader Brix/Lightmap Transparent]
_Alpha = 0.35
#include "see-through-thing.glsl"
