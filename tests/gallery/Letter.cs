/*
 * Decorates a text once it has been laid out, and answers taps on its link. The first late update
 * that finds vertices puts a picture on each quad tag and a line under each stretch of the link; a
 * flag keeps later updates from adding them again. Content, Link and Sprites must therefore be set
 * before that update.
 */
using System.Numerics;
using Stage;

namespace Tests.Gallery;

/// <summary>A text with pictures where it has quad tags, and with a link: both stand on the corners that the layout gives for every character.</summary>
internal sealed class Letter : Behaviour, IClickHandler
{
    private bool isDecorated;

    public Sprite[] Sprites { get; set; } = [];

    /// <summary>The words that can be tapped.</summary>
    public string Link { get; set; } = "";

    private Text Text => Get<Text>()!;

    private int LinkStart => Text.Content.IndexOf(Link, StringComparison.Ordinal);

    public void OnClick(PointerEvent e)
    {
        if (!Text.Rect.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return;
        // Counted from the link's start: with a link at 10 that is 4 long, characters 10 to 13
        // answer.
        var index = Text.Layout.CharacterAt(point) - LinkStart;
        if (index >= 0 && index < Link.Length)
            Answer.Show(this);
    }

    protected internal override void OnLateUpdate()
    {
        if (isDecorated || Text.Layout.Vertices.Length == 0)
            return;
        isDecorated = true;
        var tag = -1;
        foreach (var sprite in Sprites)
        {
            tag = Text.Content.IndexOf("<quad", tag + 1, StringComparison.Ordinal);
            // Four vertices belong to each character, so a tag at index 7 has its corners at 28 to
            // 31.
            var corners = Text.Layout.Vertices.Slice(tag * 4, 4);
            Place("Picture", corners[3].Position, corners[1].Position).Sprite = sprite;
        }
        Underline();
    }

    /// <summary>A line below every part of the link; "Link0" is the first.</summary>
    private void Underline()
    {
        var count = 0;
        foreach (var line in Text.Layout.Lines)
        {
            // Both ends are inclusive: a link from 15 to 24 on lines that start at 0 and 20 gives
            // 15 to 19, then 20 to 24.
            var (first, last) = (Math.Max(line.Start, LinkStart), Math.Min(line.End, LinkStart + Link.Length) - 1);
            if (first > last)
                continue;
            var foot = line.Top - line.Height + 1;
            var (left, right) = (Text.Layout.Vertices[first * 4].Position.X, Text.Layout.Vertices[last * 4 + 1].Position.X);
            Place($"Link{count++}", new Vector3(left, foot, 0), new Vector3(right, foot + 2, 0)).Color = new Color(0.18f, 0.5f, 0.65f);
        }
    }

    private Image Place(string name, Vector3 lowerLeft, Vector3 upperRight)
    {
        var image = new SceneObject(name, SceneObject, rect: true).Add<Image>();
        image.TakesTouches = false;
        image.Rect.AnchorMin = image.Rect.AnchorMax = Text.Rect.Pivot;
        image.Rect.AnchoredPosition = new Vector2(lowerLeft.X + upperRight.X, lowerLeft.Y + upperRight.Y) / 2;
        image.Rect.SizeDelta = new Vector2(upperRight.X - lowerLeft.X, upperRight.Y - lowerLeft.Y);
        return image;
    }
}
