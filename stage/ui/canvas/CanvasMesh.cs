/*
 * Turns the graphics of a CanvasTree into one mesh and queues its parts for drawing. Build drops
 * what is faded out or cut off, gathers the rest into batches of equal material, texture and clip,
 * and ends with Write, which lays the batches one after another into the mesh. The graphics of a
 * batch form a chain through their indices in the shared entries. Draw walks the batches in order
 * and descends into inner canvases at their place among them. It looks clips up by index in the
 * tree, which must still hold those of the last Build.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A canvas's picture: one mesh with a part for every batch.</summary>
internal sealed class CanvasMesh(Canvas canvas)
{
    private readonly Mesh mesh = new("canvas") { IsDynamic = true };
    private readonly List<CanvasBatch> batches = [];
    private readonly List<CanvasEntry> entries = [];

    public int BatchCount => batches.Count;

    public void Free() => StageObject.Destroy(mesh);

    public void Build(CanvasTree tree)
    {
        batches.Clear();
        entries.Clear();
        // An inner canvas becomes a batch without graphics: its First of -1 leaves it an empty
        // part in Write, and FindBatch stops at it, so that graphics after it cannot slip beneath
        // it.
        foreach (ref var node in tree.Nodes)
        {
            ref var sheet = ref tree.Sheets[node.Sheet];
            if (node.Inner is { } inner)
                batches.Add(new CanvasBatch { Inner = inner, Clip = sheet.Clip, First = -1, Area = new Rect(-1e9f, -1e9f, 2e9f, 2e9f) });
            else if (node.Context.Alpha > 0 && IsVisible(node, sheet))
                Add(ref node, sheet);
        }
        Write();
    }

    /// <summary>Adds the canvas's batches and those of the canvases below it.</summary>
    /// <param name="clip">The part of the picture that the canvas above leaves; null for all.</param>
    public void Draw(DrawQueue queue, Camera camera, float distance, Rect? clip)
    {
        var isSeen = camera.Sees(canvas.SceneObject.Layer);
        var clips = canvas.Tree.Clips;
        foreach (ref var batch in CollectionsMarshal.AsSpan(batches))
        {
            // The batch's own clip narrows what the canvas above leaves. When nothing remains, an
            // inner canvas is skipped with all that it holds.
            var scissor = clip;
            if (batch.Clip >= 0)
            {
                var area = ToPixels(clips[batch.Clip].Area, camera);
                scissor = clip is { } outer ? area.Clip(outer) : area;
                if (scissor.Value.Width <= 0 || scissor.Value.Height <= 0)
                    continue;
            }
            if (batch.Inner is { } inner)
            {
                inner.Mesh.Draw(queue, camera, distance, scissor);
                continue;
            }
            // The layer counts for this canvas's own graphics only; inner canvases have been
            // handled above and test their own.
            if (!isSeen || batch.Part.Count == 0 || batch.Texture.IsDestroyed)
                continue;
            queue.Add(new DrawItem
            {
                Mesh = mesh,
                Part = batch.Part,
                Material = batch.Material,
                Texture = batch.Texture,
                Values = MaskOf(batch.Clip),
                World = canvas.Transform.LocalToWorld,
                Scissor = scissor,
                SortingLayer = canvas.DrawnLayer,
                SortingOrder = canvas.DrawnOrder,
                // One queue and one distance for the whole canvas: the order of its tree decides.
                Queue = 3000,
                Depth = distance,
            });
        }
    }

    /// <summary>
    /// Both boxes are in the sheet's space. Touching is not enough: with a reach of 2, a box that
    /// ends at 98 misses a visible area that starts at 100.
    /// </summary>
    private static bool IsVisible(in CanvasNode node, in CanvasSheet sheet)
    {
        var reach = node.Reach;
        var visible = sheet.Visible;
        return node.Area.MinX - reach < visible.MaxX && node.Area.MaxX + reach > visible.MinX
            && node.Area.MinY - reach < visible.MaxY && node.Area.MaxY + reach > visible.MinY;
    }

    private void Add(ref CanvasNode node, in CanvasSheet sheet)
    {
        var graphic = node.Graphic!;
        graphic.Refill(canvas.GlyphScale);
        // Refill can change the overhang, so visibility is tested again with the fresh value. It
        // is written into the tree's node, where the next Build finds it for its first test.
        node.Reach = graphic.Overhang;
        if (graphic.IndexCount == 0 || !IsVisible(node, sheet))
            return;

        // The overhang lies on both sides, hence twice in the size: a width of 100 with an
        // overhang of 3 becomes 106.
        var area = new Rect(node.Area.Min - new Vector2(graphic.Overhang), node.Area.Size + new Vector2(2 * graphic.Overhang));
        var entry = new CanvasEntry
        {
            Graphic = graphic,
            ToCanvas = node.Sheet == 0 ? node.Place : node.Place * sheet.ToCanvas,
            Area = node.Sheet == 0 ? area : CanvasTree.Transform(area, sheet.ToCanvas),
            Alpha = node.Context.Alpha,
            Next = -1,
        };
        var index = entries.Count;
        var batch = FindBatch(graphic.DrawnMaterial, graphic.Texture, sheet.Clip, entry.Area);
        entries.Add(entry);
        // Taken only after FindBatch, which may add a batch and thereby move the list's storage;
        // an earlier reference would write into the old array.
        ref var into = ref CollectionsMarshal.AsSpan(batches)[batch];
        if (into.First < 0)
            (into.First, into.Area) = (index, entry.Area);
        else
        {
            CollectionsMarshal.AsSpan(entries)[into.Last].Next = index;
            into.Area = Around(into.Area, entry.Area);
        }
        into.Last = index;
    }

    /// <summary>The latest batch of the kind that nothing later lies over, or a new one.</summary>
    private int FindBatch(Material material, Texture texture, int clip, in Rect area)
    {
        // Searches from the top down. With a text batch below an image batch, another text joins
        // the first if it overlaps none of the images; otherwise it would end up beneath one, so
        // it opens a new batch.
        for (var i = batches.Count - 1; i >= 0; i--)
        {
            ref var batch = ref CollectionsMarshal.AsSpan(batches)[i];
            if (batch.Inner is not null)
                break;
            // Comes before the test for overlap: a graphic may lie over its own batch, as its
            // indices follow those of the earlier ones.
            if (batch.Material == material && batch.Texture == texture && batch.Clip == clip)
                return i;
            if (batch.Area.Overlaps(area) && AnyOverlaps(batch.First, area))
                break;
        }
        batches.Add(new CanvasBatch { Material = material, Texture = texture, Clip = clip, First = -1 });
        return batches.Count - 1;
    }

    /// <summary>
    /// The box around a batch also covers the gaps between its graphics, so only the walk along the
    /// chain shows whether one is hit.
    /// </summary>
    private bool AnyOverlaps(int entry, in Rect area)
    {
        var all = CollectionsMarshal.AsSpan(entries);
        for (; entry >= 0; entry = all[entry].Next)
            if (all[entry].Area.Overlaps(area))
                return true;
        return false;
    }

    private void Write()
    {
        var (vertexCount, indexCount) = (0, 0);
        foreach (ref var entry in CollectionsMarshal.AsSpan(entries))
        {
            vertexCount += entry.Graphic.VertexCount;
            indexCount += entry.Graphic.IndexCount;
        }
        Reserve(vertexCount, indexCount);

        var (vertex, index) = (0, 0);
        foreach (ref var batch in CollectionsMarshal.AsSpan(batches))
        {
            // Each part is one unbroken range: batches with 6 and 12 indices get (0, 6) and (6,
            // 12). Graphics count their corners from 0, hence the offset by the vertices written
            // so far.
            var start = index;
            for (var i = batch.First; i >= 0; i = entries[i].Next)
            {
                ref var entry = ref CollectionsMarshal.AsSpan(entries)[i];
                foreach (var corner in entry.Graphic.Indices.AsSpan(0, entry.Graphic.IndexCount))
                    mesh.Indices[index++] = vertex + corner;
                WriteVertices(entry, vertex);
                vertex += entry.Graphic.VertexCount;
            }
            batch.Part = new MeshPart(start, index - start);
        }
        mesh.VertexCount = vertexCount;
        mesh.MarkChanged();
    }

    private void WriteVertices(in CanvasEntry entry, int at)
    {
        var graphic = entry.Graphic;
        var from = graphic.Vertices.AsSpan(0, graphic.VertexCount);
        var vertices = mesh.Vertices.AsSpan(at, from.Length);
        var uv = mesh.Uv.AsSpan(at, from.Length);
        var colors = mesh.Colors.AsSpan(at, from.Length);

        var place = entry.ToCanvas;
        if (graphic.SnapsToPixels)
            canvas.SnapToPixels(ref place);
        var tint = graphic.Tint;
        // White at full alpha would change nothing, so the product is spared. Otherwise the
        // groups' alpha goes into the tint: 0.5 and 0.5 leave 0.25.
        var isPlain = entry.Alpha == 1 && tint == Color.White;
        for (var i = 0; i < from.Length; i++)
        {
            ref var corner = ref from[i];
            vertices[i] = Vector3.Transform(corner.Position, place);
            uv[i] = corner.Uv;
            colors[i] = isPlain ? corner.Color : (Color32)(corner.Color * tint with { A = tint.A * entry.Alpha });
        }
    }

    /// <summary>
    /// Arrays only grow, to a power of two: 100 vertices get room for 128. The old contents are
    /// lost, so this must come before Write fills them. One test serves the three vertex arrays,
    /// which share a length.
    /// </summary>
    private void Reserve(int vertexCount, int indexCount)
    {
        if (mesh.Vertices.Length < vertexCount)
        {
            var length = (int)BitOperations.RoundUpToPowerOf2((uint)vertexCount);
            mesh.Vertices = new Vector3[length];
            mesh.Uv = new Vector2[length];
            mesh.Colors = new Color32[length];
        }
        if (mesh.Indices.Length < indexCount)
            mesh.Indices = new int[BitOperations.RoundUpToPowerOf2((uint)indexCount)];
    }

    private Rect ToPixels(in Rect area, Camera camera)
    {
        var toWorld = canvas.Transform.LocalToWorld;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        // The bits of the number choose the sides: 0 is min/min, 1 max/min, 2 min/max, 3 max/max.
        // For a turned canvas the result is the upright box around the slanted shape.
        for (var corner = 0; corner < 4; corner++)
        {
            var point = new Vector3((corner & 1) == 0 ? area.MinX : area.MaxX, (corner & 2) == 0 ? area.MinY : area.MaxY, 0);
            var pixel = camera.WorldToScreen(Vector3.Transform(point, toWorld));
            min = Vector2.Min(min, new Vector2(pixel.X, pixel.Y));
            max = Vector2.Max(max, new Vector2(pixel.X, pixel.Y));
        }
        return new Rect(min, max - min);
    }

    private ShaderValues? MaskOf(int clip)
    {
        var clips = canvas.Tree.Clips;
        // Goes from the innermost clip outwards and ends at the first mask, even when its values
        // are null. Plain clips on the way act through the scissor alone.
        for (; clip >= 0; clip = clips[clip].Outer)
            if (clips[clip].Source is Mask mask)
                return mask.Values;
        return null;
    }

    private static Rect Around(in Rect a, in Rect b)
    {
        var min = Vector2.Min(a.Min, b.Min);
        return new Rect(min, Vector2.Max(a.Max, b.Max) - min);
    }
}
