// The passes of something that one sees through: only its nearest surface shows, not those within it.
// The shader has put its vertex stage and "vec4 seen()" into the shared code.
[pass depth]
depth = write
color = no

[fragment]
void main() { pixel = vec4(0.0); }

[pass color]
blend = alpha
depth = test

[fragment]
void main() { pixel = seen(); }
