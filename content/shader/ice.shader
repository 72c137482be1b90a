// What an act makes of a figure unless it says otherwise: ice, over which the bright parts of a texture drift as glints.
[shader Brix/Ice]
queue = 2000
_MainTex = white
_IceTex = black
_IceColor = 0.5 0.8 1 1
_Shine = 0.5
_Drift = 0 0.25 0 0

[shared]
varying vec3 color;
varying vec2 uv;

[pass]

[vertex]
void main()
{
    vec4 world = worldPosition();
    vec3 normal = worldNormal();
    float brightness = 0.6 + 0.5 * dot(vertexColor().rgb, vec3(0.3, 0.55, 0.15));
    float edge = 1.0 - abs(dot(normal, normalize(CameraPosition.xyz - world.xyz)));
    color = mix(_IceColor.rgb * brightness * lightOn(normal), vec3(1.0), edge * edge * 0.7);
    uv = vec2(world.z, world.x * 0.5 + world.y) - _Drift.xy * Time.x;
    gl_Position = ViewProjection * world;
}

[fragment]
void main() { pixel = vec4(color + texture(_IceTex, fract(uv)).rgb * _Shine, 1.0); }
