// Another view comes over the present one.
[shader Brix/ImageEffect/CutscenesEffect]
_MainTex = white
_2ndTex = clear
_lerp = 0

[shared]
varying vec2 uv;

[pass]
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
    vec4 other = texture(_2ndTex, uv);
    pixel = mix(texture(_MainTex, uv), vec4(other.rgb, 1.0), clamp(_lerp, 0.0, 1.0));
}
