// For developers: the more often a pixel is drawn, the brighter it glows.
[shader test/overdraw]
queue = 3000

[pass]
blend = add
depth = off

[vertex]
void main() { gl_Position = ViewProjection * worldPosition(); }

[fragment]
void main() { pixel = vec4(0.12, 0.05, 0.02, 0.0); }
