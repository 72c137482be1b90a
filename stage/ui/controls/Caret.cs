using System.Numerics;

namespace Stage;

/// <summary>Draws the caret and the selection of an input field behind its text.</summary>
internal sealed class Caret : Graphic
{
    public InputField? Field;

    protected internal override void Fill(MeshBuilder mesh)
    {
        if (Field is not { TextComponent: { } text } field || !field.IsFocused)
            return;
        var layout = text.Layout;
        if (layout.Lines.Count == 0)
            return;
        var (start, end) = field.DrawnSelection;
        if (start == end)
        {
            if (field.IsCaretLit)
                AddBar(mesh, layout.CaretAt(start), 2, layout.Lines[layout.LineOf(start)].Height, field.CaretColor);
            return;
        }
        for (var number = layout.LineOf(start); number <= layout.LineOf(end); number++)
        {
            var line = layout.Lines[number];
            var left = layout.CaretAt(Math.Max(start, line.Start));
            // A selection that goes on in the next line reaches to the end of this one.
            var right = end <= line.End && layout.LineOf(end) == number ? layout.CaretAt(end).X : line.Left + line.Width + 6;
            AddBar(mesh, left, right - left.X, line.Height, field.SelectionColor);
        }
    }

    private void AddBar(MeshBuilder mesh, Vector2 at, float width, float height, Color color) =>
        mesh.AddQuad(new Vector4(at.X, at.Y, at.X + width, at.Y + height), new Vector4(0, 0, 1, 1), (Color32)(color * Color));
}
