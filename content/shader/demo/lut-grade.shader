// The first pass shows the picture as it is, the second one graded.
[shader Hidden/LutGrade 2D]
// A row of squares, one for each step of blue; red runs to the right and green up.
_LookupTex2D = white
// One over its width and height, the last step of a colour, and how much the grading counts.
_Params = 1 1 1 1
_MainTex = white
#include "whole-picture.glsl"

[fragment]
void main() { pixel = texture(_MainTex, uv); }

[pass graded]
blend = none
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    gl_Position = vec4(meshPosition, 1.0);
}

[fragment]
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec3 steps = seen.rgb * _Params.z;
    float square = floor(steps.b);
    vec2 place = vec2((steps.r + 0.5) * _Params.x + square * _Params.y, (steps.g + 0.5) * _Params.y);
    vec3 graded = mix(texture(_LookupTex2D, place).rgb, texture(_LookupTex2D, place + vec2(_Params.y, 0.0)).rgb, steps.b - square);
    pixel = vec4(mix(seen.rgb, graded, _Params.w), seen.a);
}
