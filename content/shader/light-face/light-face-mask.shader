// Lets lights and shadows fade towards the edges of the light face, whose outermost texels lie on all the land beyond.
// The quad is drawn as a strip along each edge: the middle of so large a texture is not worth touching.
[shader Brix/Main LightFace Mask]
batch = no
// From clear on the left to solid on the right.
_MainTex = white
_ClearColor = 0 0 0 0
_Width = 0.1

[shared]
varying vec2 uv;

#ifdef VERTEX
void lieAlong(vec2 outward)
{
    uv = meshUv;
    gl_Position = vec4(outward * (1.0 - _Width * (1.0 - meshUv.x)) + outward.yx * meshPosition.y, 0.0, 1.0);
}
#else
void main() { pixel = vec4(_ClearColor.rgb + 0.5, 1.0) * texture(_MainTex, uv).r; }
#endif

[pass right]
blend = alpha
cull = none
depth = off

[vertex]
void main() { lieAlong(vec2(1.0, 0.0)); }

[pass left]
blend = alpha
cull = none
depth = off

[vertex]
void main() { lieAlong(vec2(-1.0, 0.0)); }

[pass top]
blend = alpha
cull = none
depth = off

[vertex]
void main() { lieAlong(vec2(0.0, 1.0)); }

[pass bottom]
blend = alpha
cull = none
depth = off

[vertex]
void main() { lieAlong(vec2(0.0, -1.0)); }
