// "_MainTex" blurred along one way: a bell of nine steps, fetched between the texels.
vec4 blurred(vec2 at, vec2 way)
{
    vec4 sum = texture(_MainTex, at) * 0.227;
    sum += (texture(_MainTex, at + way * 1.385) + texture(_MainTex, at - way * 1.385)) * 0.316;
    sum += (texture(_MainTex, at + way * 3.231) + texture(_MainTex, at - way * 3.231)) * 0.0705;
    return sum;
}
