/*
 * Draws a one-pixel red picture through the UI shader of one alpha channel and checks the colour
 * that reaches the screen.
 */
using Stage;
using Tests.Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class AtlasShaderTests : PictureFixture
{
    [Theory]
    [InlineData("R", "aa0000")]
    [InlineData("G", "220000")]
    [InlineData("B", "000000")]
    [InlineData("R (Gray)", "333333")]
    public void A_red_picture_takes_its_transparency_from_one_channel(string channel, string expected)
    {
        var file = Path.Combine(Builder.BuildOptions.FindContent(), "builtin", "shader", "UI", $"Default-{channel}.shader");
        var material = new Material(Shader.Load(File.ReadAllText(file), file)!);
        // Red 170 is scaled by the chosen channel: 51 / 255 leaves 34, hex 22, and 0 leaves black.
        // The grey row expects 51, about 0.3 * 170, in all three channels.
        material.Set("_AlphaTex", new Texture(1, 1, [255, 51, 0, 255]));
        MakeCamera();
        var square = MakeSquare(Color.White);
        square.Sprite = new Sprite(new Texture(1, 1, [170, 0, 0, 255]), new Rect(0, 0, 1, 1), new(0.5f), pixelsPerUnit: 0.5f);
        square.SharedMaterial = material;
        Frames();

        Assert.Equal(expected, ColorAt(0, 0));
    }
}
