// The glow. _Parameter has the threshold in z and the intensity in w.
[shader Hidden/MobileBloom]
_MainTex = white
_Bloom = black
_Parameter = 0 0 0 0

[shared]
varying vec2 uv;

#ifdef VERTEX
void main()
{
    uv = meshUv;
    gl_Position = vec4(meshPosition, 1.0);
}
#else
#include "blur.glsl"
#endif

[pass compose]
blend = none
cull = none
depth = off

[fragment]
void main()
{
    vec4 scene = texture(_MainTex, uv);
    // What is bright already keeps its shape.
    pixel = vec4(scene.rgb + texture(_Bloom, uv).rgb * _Parameter.w * (1.0 - 0.9 * scene.rgb), scene.a);
}

[pass pick]
blend = none
cull = none
depth = off

[fragment]
vec3 bright(vec2 step)
{
    vec3 color = texture(_MainTex, uv + step * PictureSize.zw).rgb;
    return color * clamp((dot(color, vec3(0.36, 0.48, 0.16)) - _Parameter.z) / max(1.0 - _Parameter.z, 0.01), 0.0, 1.0);
}

void main() { pixel = vec4((bright(vec2(0.25)) + bright(vec2(-0.25)) + bright(vec2(0.25, -0.25)) + bright(vec2(-0.25, 0.25))) / 4.0, 1.0); }

[pass across]
blend = none
cull = none
depth = off

[fragment]
void main() { pixel = blurred(uv, vec2(PictureSize.z * 1.3, 0.0)); }

[pass up]
blend = none
cull = none
depth = off

[fragment]
void main() { pixel = blurred(uv, vec2(0.0, PictureSize.w * 1.3)); }
