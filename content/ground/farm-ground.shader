// The farm's ground in one piece: sea, beach, meadows, paths and the floor of the woods, with waves and wind.
// Most of the map is either dry or wet, which saves half of the work: see the two keywords.
[shader Farm/Ground]
queue = 2000
keywords = DRY WET
_MainTex = white
_PaintTex = black
_GrassTex = white
_BladesTex = grey
_SandTex = white
_WaterTex = white

[shared]
varying vec2 uv;
varying vec2 point;

// Light and dark patches, from 0 to 1.
float patches(float texel) { return clamp((texel - 0.56) * 12.0, 0.0, 1.0); }

float patches(vec2 at) { return patches(texture(_GrassTex, fract(at)).r); }

vec3 sea(float land)
{
    float time = Time.x;
    vec3 ripples = texture(_WaterTex, fract(point / 5.12 + vec2(time * 0.012, sin(time * 0.3) * 0.01))).rgb;
    float glitter = patches(point / vec2(2.3, 1.3) + vec2(time * 0.035, -time * 0.02)) * patches(point / vec2(1.9, 1.1) - vec2(time * 0.03, time * 0.014));
    vec3 color = mix(ripples * vec3(0.70, 0.88, 0.98), ripples, smoothstep(0.0, 0.22, land));
    color = mix(color, vec3(0.56, 0.90, 0.90), smoothstep(0.24, 0.5, land) * 0.75);
    color += vec3(0.20, 0.22, 0.20) * smoothstep(0.55, 0.95, glitter);
#ifdef WET
    return color;
#else
    // Two lines of foam roll up the beach, one after the other, and a thin one stays at its edge.
    float wobble = patches(point / 3.0) * 0.03;
    float roll = fract(time * 0.09), next = fract(roll + 0.5);
    float foam = (1.0 - smoothstep(0.004, 0.026, abs(land + wobble - 0.39 - 0.09 * roll))) * sin(roll * 3.14);
    foam = max(foam, (1.0 - smoothstep(0.004, 0.026, abs(land + wobble - 0.39 - 0.09 * next))) * sin(next * 3.14));
    foam = max(foam, smoothstep(0.462, 0.49, land));
    return mix(color, vec3(0.97, 1.0, 1.0), foam * 0.85);
#endif
}

vec3 meadow(vec3 grass, vec3 paint)
{
    vec3 color = grass * mix(vec3(1.0), vec3(1.09, 1.04, 0.92), paint.g) * mix(vec3(1.0), vec3(0.70, 0.84, 0.80), paint.b);

    // The grass sways all the time; gusts that cross the meadow bend it and turn its light side up.
    float gust = patches(point / vec2(11.0, 6.0) + Time.x * vec2(-0.05, 0.014));
    float sway = sin(Time.x * 2.1 + point.x * 1.7 + point.y * 0.9) * (0.012 + 0.03 * gust);
    float blades = texture(_BladesTex, fract((point + vec2(sway, 0.0)) / 2.56)).r - 0.5;
    return color * (1.0 + blades * (0.5 + 0.5 * gust)) + gust * vec3(0.085, 0.085, 0.02);
}

vec3 ground(float land)
{
    vec3 paint = texture(_PaintTex, uv).rgb;
    vec3 grass = texture(_GrassTex, fract(point / 5.12)).rgb;
    vec3 sand = texture(_SandTex, fract(point / 5.12)).rgb;
    float rough = patches(grass.r) * 0.05;

    // Grass grows a hand high over sand and paths; the light from the upper left lets its edge throw a shadow.
    vec2 toLight = vec2(-0.0012, 0.0020);
    float path = smoothstep(0.49, 0.53, paint.r + rough);
    float shade = 1.0 - smoothstep(0.47, 0.55, texture(_PaintTex, uv + toLight).r + rough);
    vec3 trodden = vec3(0.93, 0.87, 0.76);
#ifdef DRY
    sand *= trodden;
#else
    float beach = 1.0 - smoothstep(0.655, 0.665, land - rough);
    shade = min(shade, smoothstep(0.64, 0.68, texture(_MainTex, uv + toLight).r - rough));
    sand *= mix(vec3(1.0), trodden, path * (1.0 - beach)) * mix(vec3(0.86, 0.82, 0.74), vec3(1.0), smoothstep(0.5, 0.56, land));
    path = max(path, beach);
#endif
    return mix(meadow(grass, paint), sand * (1.0 - 0.22 * shade), path);
}

[pass]
blend = none
cull = none
depth = off

[vertex]
void main()
{
    vec4 world = worldPosition();
    point = world.xy;
    // The pictures reach four units beyond the map; farther out their edges go on.
    uv = vec2(point.x + 4.0, point.y + 44.96) / 48.96;
    gl_Position = ViewProjection * world;
}

[fragment]
void main()
{
#ifdef DRY
    pixel = vec4(ground(1.0), 1.0);
#else
    float land = texture(_MainTex, uv).r;
#ifdef WET
    pixel = vec4(sea(land), 1.0);
#else
    // Where a wave has just run back, the sand is white for a moment.
    pixel = vec4(land < 0.5 ? sea(land) : mix(vec3(0.97, 1.0, 1.0), ground(land), smoothstep(0.498, 0.512, land)), 1.0);
#endif
#endif
}
