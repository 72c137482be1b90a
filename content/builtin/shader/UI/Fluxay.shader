// A light that sweeps over a picture again and again. All pictures lie under the same light, wherever they are.
[shader UI/Fluxay]
_MainTex = white
_Color = 1 1 1 1
_FlashColor = 1 1 1 1
_Width = 0.1
_LoopTime = 4.5
_Angle = 45

[shared]
varying vec2 uv;
varying vec4 color;
varying vec4 world;

[pass]
blend = alpha
cull = none
depth = off

[vertex]
void main()
{
    uv = meshUv;
    color = vertexColor() * _Color;
    world = worldPosition();
    gl_Position = ViewProjection * world;
}

[fragment]
void main()
{
    vec4 texel = tinted(texture(_MainTex, uv), color) * inMask(world);
    // Shares of the picture's width, along the way of the light.
    vec2 way = vec2(cos(radians(_Angle)), sin(radians(_Angle)));
    vec2 size = PictureSize.xy * PictureSize.z;
    float length = dot(size, abs(way)) + 2.0 * _Width;
    // It crosses the whole picture in a quarter of the time, and rests for the others.
    float head = fract(Time.w / max(_LoopTime, 0.01)) * 4.0 * length - _Width;
    float far = abs(dot(gl_FragCoord.xy * PictureSize.z, way) - head) / max(_Width, 0.001);
    float glow = smoothstep(1.0, 0.0, far) * _FlashColor.a * 0.6;
    pixel = vec4(texel.rgb + (_FlashColor.rgb * texel.a - texel.rgb) * glow, texel.a);
}
