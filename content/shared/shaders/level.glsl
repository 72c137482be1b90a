// What all surfaces of the walk-about levels share: how a colour gets its light, and what lies between it and the eye.

varying float eyeDistance;

#ifdef VERTEX
// Puts a vertex into the picture.
void show(vec4 world)
{
    gl_Position = ViewProjection * world;
    eyeDistance = gl_Position.w;
}
#endif

#ifdef FRAGMENT
// The last step of every pixel.
vec4 finished(vec3 color) { return vec4(inFog(color, 1.0, eyeDistance), 1.0); }
#endif
