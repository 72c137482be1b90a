/*
 * Keeps one ground image with a button and a text label below a canvas, so the same objects can
 * serve frame after frame. Show wakes and places them, and Write fills in the text. A click is
 * stored by the button's handler until TakeClick hands it over once.
 */
using System.Numerics;

namespace Stage;

/// <summary>What one call to a <see cref="Gui"/> shows: a text on a plain ground, which may be a button.</summary>
internal sealed class GuiBox
{
    /// <summary>Pixels that keep neighbours apart.</summary>
    private const float Gap = 1;

    private static readonly Vector2 upperLeft = new(0, 1);

    private readonly Image ground;
    private readonly Text label;
    private bool wasClicked;

    public GuiBox(SceneObject canvas)
    {
        ground = new SceneObject("", canvas, rect: true) { Layer = canvas.Layer }.Add<Image>();
        ground.Rect.SetAnchors(upperLeft, upperLeft);
        ground.Rect.Pivot = upperLeft;
        ground.SceneObject.Add<Button>().Clicked.Add(() => wasClicked = true);

        label = new SceneObject("Label", ground.SceneObject, rect: true) { Layer = canvas.Layer }.Add<Text>();
        (label.TakesTouches, label.IsRich, label.Wraps, label.Truncates) = (false, false, true, false);
        label.Rect.Stretch();
    }

    public void Show(Rect area, Color color, bool takesTouches)
    {
        ground.SceneObject.SetActive(true);
        // Areas count downwards from the top, anchored positions upwards, so an area at y 30 is
        // placed at -30.
        ground.Rect.AnchoredPosition = new Vector2(area.MinX, -area.MinY);
        ground.Rect.SizeDelta = area.Size - new Vector2(Gap);
        (ground.Color, ground.TakesTouches) = (color, takesTouches);
    }

    public void Write(string text, Color color, float fontSize, Alignment alignment) =>
        (ground.Name, label.Content, label.Color, label.FontSize, label.Alignment) = (text, text, color, fontSize, alignment);

    public void Hide()
    {
        ground.SceneObject.SetActive(false);
        // A click that nobody took is dropped, or the next use of this box would report it.
        wasClicked = false;
    }

    public bool TakeClick()
    {
        (var clicked, wasClicked) = (wasClicked, false);
        return clicked;
    }
}
