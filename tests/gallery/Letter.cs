using System.Numerics;
using Stage;

namespace Tests.Gallery;

/// <summary>A text with pictures where it has quad tags, and with a link: both stand on the corners that the layout gives for every character.</summary>
internal sealed class Letter : Behaviour, IClickHandler
{
    private readonly List<Image> pictures = [];

    public Sprite[] Sprites { get; set; } = [];

    /// <summary>The words that can be tapped.</summary>
    public string Link { get; set; } = "";

    private Text Text => Get<Text>()!;

    public void OnClick(PointerEvent e)
    {
        if (!Text.Rect.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return;
        var index = Text.Layout.CharacterAt(point);
        var start = Text.Content.IndexOf(Link, StringComparison.Ordinal);
        if (index >= start && index < start + Link.Length)
            Answer.Show(this);
    }

    protected internal override void OnLateUpdate()
    {
        if (pictures.Count > 0 || Text.Layout.Vertices.Length == 0)
            return;
        var corners = Text.Layout.Vertices;
        foreach (var sprite in Sprites)
        {
            var tag = 0;
            for (var i = 0; i <= pictures.Count; i++)
                tag = Text.Content.IndexOf("<quad", tag + 1, StringComparison.Ordinal);
            var (upperLeft, lowerRight) = (corners[tag * 4].Position, corners[tag * 4 + 2].Position);
            var picture = new SceneObject("Picture", SceneObject, rect: true).Add<Image>();
            picture.Rect.AnchorMin = picture.Rect.AnchorMax = Text.Rect.Pivot;
            picture.Rect.AnchoredPosition = new Vector2(upperLeft.X + lowerRight.X, upperLeft.Y + lowerRight.Y) / 2;
            picture.Rect.SizeDelta = new Vector2(lowerRight.X - upperLeft.X, upperLeft.Y - lowerRight.Y) * 1.2f;
            (picture.Sprite, picture.TakesTouches) = (sprite, false);
            pictures.Add(picture);
        }
    }
}
