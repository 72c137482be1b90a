/*
 * Flattens the scene below a canvas into nodes, sheets and clips that refer to each other by
 * index. Read walks the objects depth first, parents before children, and then calls PlaceSheets,
 * which turns the gathered matrices into places on the canvas. PlaceSheets can also run alone when
 * only the roots of sheets have moved, since nodes are kept relative to their sheet. Both rely on
 * the order of the lists: whatever a sheet or clip refers to stands before it.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A canvas's graphics in drawing order with their places, read from the scene when something has changed.</summary>
internal sealed class CanvasTree(Canvas canvas)
{
    // Sheets are placed one by one whenever any of them moves: a few dozen cost nothing.
    private const int MaxMoving = 50;

    private static readonly Rect everything = new(-1e9f, -1e9f, 2e9f, 2e9f);

    private readonly List<CanvasNode> nodes = [];
    private readonly List<CanvasSheet> sheets = [];
    private readonly List<CanvasClip> clips = [];
    private readonly List<Canvas> inner = [];

    /// <summary>
    /// Looks straight into the list's storage, so changes to a node stay in the tree. A span taken
    /// before Read may point to an outdated array afterwards.
    /// </summary>
    public Span<CanvasNode> Nodes => CollectionsMarshal.AsSpan(nodes);

    public Span<CanvasSheet> Sheets => CollectionsMarshal.AsSpan(sheets);

    public Span<CanvasClip> Clips => CollectionsMarshal.AsSpan(clips);

    /// <summary>The canvases directly below this one.</summary>
    public List<Canvas> Inner => inner;

    public void Read()
    {
        nodes.Clear();
        sheets.Clear();
        clips.Clear();
        inner.Clear();
        // Sheet 0 is the canvas itself: it has no root, and PlaceSheets leaves it out.
        sheets.Add(new CanvasSheet { Outer = -1, Clip = -1, ToCanvas = Matrix4x4.Identity, Visible = everything });
        Read(canvas.Rect, Matrix4x4.Identity, 0, canvas.Context);
        PlaceSheets();
    }

    /// <summary>Works out anew where the sheets are and what their clips leave of them.</summary>
    public void PlaceSheets()
    {
        var all = Sheets;
        var placedClips = 0;
        for (var i = 1; i < all.Length; i++)
        {
            ref var sheet = ref all[i];
            // Applied from left to right: out of the root's space into its parent, from there into
            // the outer sheet, then into the canvas. The outer sheet has a lower index and is
            // already placed.
            sheet.ToCanvas = LocalMatrix(sheet.Root!) * sheet.Place * all[sheet.Outer].ToCanvas;
            if (sheet.IsSnapped)
                canvas.SnapToPixels(ref sheet.ToCanvas);
            // A clip lies in a sheet that was placed before: both stand in the order of the tree.
            while (placedClips <= sheet.Clip)
                PlaceClip(placedClips++);
            sheet.Visible = sheet.Clip < 0 || !Matrix4x4.Invert(sheet.ToCanvas, out var fromCanvas) ? everything : Transform(clips[sheet.Clip].Area, fromCanvas);
        }
        // Clips that no sheet refers to, such as one without children, are still without a place
        // here.
        while (placedClips < clips.Count)
            PlaceClip(placedClips++);
    }

    /// <summary>The box around a rectangle after a transformation.</summary>
    public static Rect Transform(Rect area, in Matrix4x4 by)
    {
        var center = area.Center;
        var (x, y) = (area.Size.X / 2, area.Size.Y / 2);
        // Moves the centre and adds up the absolute shares of the half sizes. A 4 by 2 box turned
        // by 90 degrees has halves of 0 * 2 + 1 * 1 and 1 * 2 + 0 * 1, so it becomes 2 by 4.
        var middle = new Vector2(center.X * by.M11 + center.Y * by.M21 + by.M41, center.X * by.M12 + center.Y * by.M22 + by.M42);
        var half = new Vector2(MathF.Abs(by.M11) * x + MathF.Abs(by.M21) * y, MathF.Abs(by.M12) * x + MathF.Abs(by.M22) * y);
        return new Rect(middle - half, half * 2);
    }

    private void Read(RectTransform rect, in Matrix4x4 place, int sheet, CanvasContext context)
    {
        rect.Drawer = canvas;
        var components = rect.SceneObject.ComponentList;
        RectClip? clip = null;
        var hasGraphic = false;
        // Runs through the components before any graphic is added, so that a group also counts for
        // graphics that stand before it on the same object.
        for (var i = 1; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Graphic { IsActive: true }:
                    hasGraphic = true;
                    break;
                case Canvas below when below != canvas:
                    if (below.IsActive)
                    {
                        rect.Drawer = below;
                        below.SetContext(context);
                        inner.Add(below);
                        nodes.Add(new CanvasNode { Inner = below, Sheet = sheet, Place = place, Context = context });
                    }
                    // Nothing further down is read into this tree, even if the canvas below is
                    // inactive.
                    return;
                case CanvasGroup { IsActive: true } group:
                    context = new CanvasContext(context.Alpha * group.Alpha, context.TakesTouches && group.BlocksTouches);
                    break;
                case RectClip { IsActive: true } found:
                    clip = found;
                    break;
            }
        }
        if (hasGraphic)
            for (var i = 1; i < components.Count; i++)
            {
                if (components[i] is not Graphic { IsActive: true } graphic)
                    continue;
                graphic.Canvas = canvas;
                if (!graphic.IsMaskable && sheets[sheet].Clip >= 0 && Matrix4x4.Invert(LocalMatrix(rect), out var toParent))
                {
                    // On a sheet of its own, which nothing cuts.
                    nodes.Add(new CanvasNode { Graphic = graphic, Sheet = sheets.Count, Place = Matrix4x4.Identity, Area = rect.Rect, Reach = graphic.Reach, Context = context });
                    // The root's own matrix and toParent cancel out, so the sheet lands exactly at
                    // place, but with no clip.
                    sheets.Add(new CanvasSheet { Root = rect, Outer = sheet, Place = toParent * place, Clip = -1 });
                    continue;
                }
                nodes.Add(new CanvasNode { Graphic = graphic, Sheet = sheet, Place = place, Area = Transform(rect.Rect, place), Reach = graphic.Reach, Context = context });
            }

        // Added after the object's own graphics, which stay on a sheet that only the outer clips
        // cut; the new clip holds for the children.
        if (clip is not null)
            clips.Add(new CanvasClip { Source = clip, Sheet = sheet, Outer = sheets[sheet].Clip, Place = place });
        var clipIndex = clip is null ? sheets[sheet].Clip : clips.Count - 1;
        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.Child(i) is not RectTransform { SceneObject.ActiveSelf: true } child)
                continue;
            // Without a reason for a sheet of its own, the child's matrix is folded into the
            // place. The limit counts all sheets but holds back only moving children; those of
            // clips and scrolled ones get theirs regardless.
            if (clip is null && !child.IsScrolled && !(child.IsMoving && sheets.Count < MaxMoving))
            {
                child.Sheet = 0;
                Read(child, LocalMatrix(child) * place, sheet, context);
                continue;
            }
            child.Sheet = sheets.Count;
            sheets.Add(new CanvasSheet { Root = child, Outer = sheet, Place = place, Clip = clipIndex, IsSnapped = clip is not null || child.IsScrolled });
            // The new sheet carries the child's matrix, so its content starts from identity;
            // otherwise the movement would count twice.
            Read(child, Matrix4x4.Identity, child.Sheet, context);
        }
    }

    /// <summary>
    /// Needs the clip's sheet and the outer clip to be placed already, as it cuts its area to what
    /// the outer one leaves.
    /// </summary>
    private void PlaceClip(int index)
    {
        ref var clip = ref Clips[index];
        clip.Area = Transform(clip.Source.Area, clip.Place * sheets[clip.Sheet].ToCanvas);
        if (clip.Outer >= 0)
            clip.Area = clip.Area.Clip(clips[clip.Outer].Area);
    }

    private static Matrix4x4 LocalMatrix(Transform transform)
    {
        var matrix = transform.LocalRotation.IsIdentity
            ? Matrix4x4.CreateScale(transform.LocalScale)
            : Matrix4x4.CreateScale(transform.LocalScale) * Matrix4x4.CreateFromQuaternion(transform.LocalRotation);
        // Set last, so the position is neither scaled nor turned.
        matrix.Translation = transform.LocalPosition;
        return matrix;
    }
}
