// Stands in for every shader that cannot be compiled.
[shader Hidden/Broken]
queue = 2000

[pass]
cull = none
depth = test

[vertex]
void main() { gl_Position = ViewProjection * worldPosition(); }

[fragment]
void main() { pixel = vec4(1.0, 0.0, 0.8, 1.0); }
