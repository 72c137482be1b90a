[shader Brix/Transparent Object]
_Alpha = 0.3
#include "see-through-thing.glsl"
