// A figure as the sun sees it, cut into the alpha of the light face. The colour stays that of the hour, for the light shapes to add to.
queue = 2000
_ClearColor = 0 0 0 0
_Alpha = 1

[shared]
varying vec2 uv;

#ifdef VERTEX
void main()
{
    uv = meshUv;
    gl_Position = ViewProjection * worldPosition();
}
#endif

vec4 shadow() { return vec4(_ClearColor.rgb + 0.5, 1.0 - _Alpha); }

[pass]
blend = none
depth = off
