/*
 * Draws a red and a green square into a small texture and reads one pixel of each, to check which
 * of them a camera draws with a replacement shader and which it leaves out.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class ReplacementTests : PictureFixture
{
    /// <summary>
    /// The blue shader keeps the red and green of a square's own colour, so ff0000 becomes ff00ff.
    /// With Kind only the Cow matches; with QUEUE the square that sets 2000 drops out, as blue sets
    /// no queue.
    /// </summary>
    [Theory]
    [InlineData("", "ff00ff", "00ffff")]
    [InlineData("Kind", "ff00ff", "000000")]
    [InlineData("QUEUE", "000000", "00ffff")]
    public void A_camera_draws_with_another_shader_what_its_tag_lets_through(string tag, string solid, string clear)
    {
        var camera = MakeCamera();
        camera.Target = new RenderTexture(54, 96, 24) { IsCoarse = true };
        Square(-1, new Color(1, 0, 0), MakeShader("Test/Solid", "queue = 2000\ntag Kind = Cow", "_Color"));
        Square(1, new Color(0, 1, 0), MakeShader("Test/Clear", "tag Kind = Hen", "_Color"));
        var blue = MakeShader("Test/Blue", "tag Kind = Cow", "vec4(_Color.rg, 1.0, 1.0)");
        Frames();

        // Render replaces for this one picture, so the next frame shows the squares' own colours
        // again; Replacement stays in force over frames.
        camera.Render(blue, tag);
        Assert.Equal((solid, clear), Seen());
        Frames();
        Assert.Equal(("ff0000", "00ff00"), Seen());
        camera.Replacement = new Replacement(blue, tag);
        Frames(2);
        Assert.Equal((solid, clear), Seen());

        (string, string) Seen() => (ColorAt(camera.Target, 14, 48), ColorAt(camera.Target, 40, 48));
    }

    private static void Square(float x, Color color, Shader shader) =>
        MakeSquare(Color.White, new Vector3(x, 0, 0)).SharedMaterial = new Material(shader) { Color = color };

    private static Shader MakeShader(string name, string settings, string pixel) => Shader.Load($$"""
        [shader {{name}}]
        {{settings}}
        _Color = 1 1 1 1
        [pass]
        cull = none
        [vertex]
        void main() { gl_Position = ViewProjection * worldPosition(); }
        [fragment]
        void main() { pixel = {{pixel}}; }
        """, name)!;
}
