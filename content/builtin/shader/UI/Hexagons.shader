// A honeycomb over the screen whose cells shrink away: from the upper left as _Progress goes from 0 to -2,
// or around a point as _Radius grows to 1.
[shader UI/Hexagons]
_MainTex = white
_Value = 2.5
_Progress = 0
_Radius = -0.1
_PositionX = 0.5
_PositionY = 0.5
_BorderSize = 1
_BorderColor = 0.75 0.75 1 1
_HexaColor = 0 0.5 1 1
_AlphaHexa = 1
_SpotSize = 2.5
_TimeX = 1
_ScreenResolution = 256 256 0 0

[shared]
varying vec4 color;
varying vec4 world;

[pass]
blend = alpha
cull = none
depth = off

[vertex]
void main()
{
    color = vertexColor();
    world = worldPosition();
    gl_Position = ViewProjection * world;
}

[fragment]
const vec2 comb = vec2(1.0, 1.7320508);

void main()
{
    // In cells: at a size of 2.5, eight of them fit across the screen.
    float cellPixels = PictureSize.x * _Value / 20.0;
    vec2 at = gl_FragCoord.xy / cellPixels;
    vec2 even = mod(at, comb) - comb / 2.0, odd = mod(at - comb / 2.0, comb) - comb / 2.0;
    vec2 inCell = dot(even, even) < dot(odd, odd) ? even : odd;
    vec2 middle = (at - inCell) * cellPixels * PictureSize.zw;

    float lateness = clamp((middle.x + 1.0 - middle.y) / 2.0, 0.0, 1.0);
    float fromPoint = length((middle - vec2(_PositionX, _PositionY)) * PictureSize.xy) / max(PictureSize.x, PictureSize.y);
    float size = clamp(1.0 + _Progress + lateness, 0.0, 1.0) * clamp((fromPoint - _Radius) * 10.0, 0.0, 1.0);

    // 1 at the edge of a whole cell.
    float reach = 2.0 * max(abs(inCell.x), dot(abs(inCell), comb / 2.0));
    float edge = 2.0 / cellPixels;
    float inside = 1.0 - smoothstep(0.0, edge, reach - size * (1.0 + edge) + edge);
    float border = smoothstep(0.0, edge, reach - size + 0.1 * _BorderSize);
    float gleam = 0.07 * sin(_TimeX * 6.0 + (middle.x - middle.y) * _SpotSize * 4.0) + 0.12 * (inCell.y - inCell.x);
    vec4 paint = mix(vec4(_HexaColor.rgb + gleam, _HexaColor.a), _BorderColor, border);
    pixel = tinted(vec4(inside * _AlphaHexa), paint * color) * inMask(world);
}
