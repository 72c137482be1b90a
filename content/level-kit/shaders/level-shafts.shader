// Shafts of sunlight along the x of their sheet, which points to the sun. With the sun at one's back they are paler, and fall over one's shoulder.
[shader Level/Shafts]
queue = 3500
batch = no
_sunshineLight = 0
_GameTime = 1
_Color = 1 0.92 0.55 0.85

[shared]
varying vec2 spot;
flat varying vec3 color;

[pass]
blend = screen
cull = none
depth = off

[vertex]
void main()
{
    spot = meshPosition.xy * 2.0;
    float strength = max(_sunshineLight, -0.85 * _sunshineLight) * smoothstep(0.4, 0.7, _GameTime);
    color = _Color.rgb * _Color.a * strength;
    gl_Position = ViewProjection * worldPosition();
    gl_Position.y *= sign(_sunshineLight);
    if (strength <= 0.0)
        gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}

[fragment]
float band(float at) { return smoothstep(0.25, 0.9, abs(fract(at) * 2.0 - 1.0)); }

void main()
{
    // They fan out from the sun, and drift against each other.
    float across = spot.y / (2.6 - spot.x);
    float shaft = band(across * 17.0 + Time.x * 0.03) * (0.5 + 0.5 * band(across * 29.0 - Time.x * 0.05));
    pixel = vec4(color * (shaft + 0.08) * smoothstep(-0.6, 0.4, spot.x), 0.0);
}
