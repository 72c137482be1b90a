/*
 * Makes the game's font file out of its source plus one extra character, then opens both faces of
 * the result and looks up single letters. A letter counts as present when it has a glyph number
 * and a visible outline.
 */
using Builder;
using Builder.Fonts;
using SkiaSharp;

namespace Tests.Content;

public sealed class FontTests
{
    [Fact]
    public void The_games_font_has_the_letters_it_needs_and_no_others()
    {
        var source = new SourceFile("font", "builtin/game.font", Path.Combine(BuildOptions.FindContent(), "builtin", "game.font"));
        var file = FontSource.Make(source, FontSource.Characters(["農"]));
        Assert.InRange(file.Length, 2_000_000, 9_000_000);

        // Face 1 of the made file is compared with index 2 of the installed one: the outlines must
        // come through unchanged.
        var installed = SKTypeface.FromFile(FontSource.Faces(source)[1].File, 2);
        for (var face = 0; face < 2; face++)
        {
            using var typeface = SKTypeface.FromData(SKData.CreateCopy(file), face);
            using var font = new SKFont(typeface, 100);
            // Glyph 0 means that a font lacks the character, so this Hangul syllable must have
            // been left out.
            Assert.Equal(0, font.GetGlyph('한'));
            foreach (var letter in "Äg→农场農。")
            {
                using var path = font.GetGlyphPath(font.GetGlyph(letter));
                Assert.True(font.GetGlyph(letter) > 0 && path!.Bounds.Width > 20, $"{letter}");
                if (face == 1)
                {
                    using var model = new SKFont(installed, 100);
                    Assert.Equal(model.GetGlyphPath(model.GetGlyph(letter))!.ToSvgPathData(), path.ToSvgPathData());
                }
            }
        }
    }
}
