// The view behind a window, out of focus: blurred along one axis after the other.
[shader Hidden/Blend]
_MainTex = white

[shared]
varying vec2 uv;

vec4 blurred(vec2 way)
{
    // A bell of nine steps, fetched between the texels.
    vec4 sum = texture(_MainTex, uv) * 0.227;
    sum += (texture(_MainTex, uv + way * 1.385) + texture(_MainTex, uv - way * 1.385)) * 0.316;
    sum += (texture(_MainTex, uv + way * 3.231) + texture(_MainTex, uv - way * 3.231)) * 0.0705;
    return sum;
}

[pass across]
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
void main() { pixel = blurred(vec2(PictureSize.z, 0.0)); }

[pass up]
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
void main() { pixel = blurred(vec2(0.0, PictureSize.w)); }
