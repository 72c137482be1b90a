using System.Numerics;

namespace Stage;

/// <summary>Shows a sprite, or a plain rectangle without one.</summary>
public class Image : Graphic, ILayoutElement
{
    private Sprite? sprite;
    private ImageType type = ImageType.Sliced;
    private FillMethod fillMethod;
    private int fillOrigin;
    private float fillAmount = 1, bleed;
    private bool isClockwise = true, keepsAspect;

    [TemplateMain]
    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value)
                return;
            sprite = value;
            MarkAllDirty();
        }
    }

    public ImageType Type { get => type; set => Set(ref type, value); }

    public FillMethod FillMethod { get => fillMethod; set => Set(ref fillMethod, value); }

    /// <summary>
    /// Where the filling begins. In lines: 0 left or bottom, 1 right or top. About a corner: 0 lower left, then clockwise. Else: 0
    /// bottom, 1 left, 2 top, 3 right.
    /// </summary>
    public int FillOrigin { get => fillOrigin; set => Set(ref fillOrigin, value); }

    /// <summary>The share that is shown, from 0 to 1.</summary>
    public float FillAmount { get => fillAmount; set => Set(ref fillAmount, Math.Clamp(value, 0, 1)); }

    public bool IsClockwise { get => isClockwise; set => Set(ref isClockwise, value); }

    /// <summary>Whether the sprite is shown undistorted in the middle of the rectangle.</summary>
    public bool KeepsAspect { get => keepsAspect; set => Set(ref keepsAspect, value); }

    /// <summary>How far the picture reaches beyond the rectangle on all sides, as for a shadow that touches do not count.</summary>
    public float Bleed { get => bleed; set => Set(ref bleed, value); }

    public override Texture Texture => Sprite?.Texture ?? Texture.White;

    /// <summary>The borders of a sliced image in canvas units: left, bottom, right, top; small rectangles get thinner ones.</summary>
    internal Vector4 DrawnBorder
    {
        get
        {
            if (Type != ImageType.Sliced || !Sprite)
                return default;
            var border = Sprite!.Border * Units;
            var size = Rect.Size + new Vector2(2 * Bleed);
            // All edges shrink alike, so that round corners stay round.
            return border * Math.Min(1, Math.Min(size.X / Math.Max(border.X + border.Z, 0.001f), size.Y / Math.Max(border.Y + border.W, 0.001f)));
        }
    }

    /// <summary>Canvas units to a pixel of the sprite: 1 for sprites of 100 pixels a unit.</summary>
    private float Units => 100 / Sprite!.PixelsPerUnit;

    public float MinSize(int axis) => 0;

    public float PreferredSize(int axis)
    {
        if (!Sprite)
            return 0;
        var border = axis == Axis.Horizontal ? Sprite!.Border.X + Sprite.Border.Z : Sprite!.Border.Y + Sprite.Border.W;
        return (border > 0 && Type is ImageType.Sliced or ImageType.Tiled ? border : Sprite.Area.Size[axis]) * Units - 2 * Bleed;
    }

    public float FlexibleSize(int axis) => -1;

    public override void SetNativeSize()
    {
        if (!Sprite)
            return;
        Rect.SetSize(Axis.Horizontal, Sprite!.Area.Width * Units - 2 * Bleed);
        Rect.SetSize(Axis.Vertical, Sprite.Area.Height * Units - 2 * Bleed);
    }

    protected internal override void Fill(MeshBuilder mesh)
    {
        // A sprite that was unloaded leaves a gap, not a white patch.
        if (Sprite is { IsDestroyed: true } || Get<Mask>() is { IsActive: true, ShowsGraphic: false })
            return;
        var color = (Color32)Color;
        var uv = Sprite ? Sprite!.Uv : new Vector4(0, 0, 1, 1);
        var area = new Vector4(Rect.Rect.Min, Rect.Rect.MaxX, Rect.Rect.MaxY) + new Vector4(-Bleed, -Bleed, Bleed, Bleed);
        switch (Type)
        {
            case ImageType.Sliced when Sprite && Sprite!.Border != default:
                FillSliced(mesh, area, uv, color);
                break;
            case ImageType.Tiled when Sprite:
                FillTiled(mesh, area, uv, color);
                break;
            case ImageType.Filled:
                FillShare(mesh, KeepsAspect ? Fit(area) : area, uv, color);
                break;
            default:
                mesh.AddQuad(KeepsAspect ? Fit(area) : area, uv, color);
                break;
        }
    }

    private Vector4 Fit(Vector4 area)
    {
        if (!Sprite)
            return area;
        var size = new Vector2(area.Z - area.X, area.W - area.Y);
        var picture = Sprite!.Area.Size;
        var scale = Math.Min(size.X / picture.X, size.Y / picture.Y);
        var margin = (size - picture * scale) / 2;
        return area + new Vector4(margin, -margin.X, -margin.Y);
    }

    private void FillSliced(MeshBuilder mesh, Vector4 area, Vector4 uv, Color32 color)
    {
        var border = DrawnBorder;
        var uvBorder = Sprite!.Border / new Vector4(Sprite.Texture.Width, Sprite.Texture.Height, Sprite.Texture.Width, Sprite.Texture.Height);
        ReadOnlySpan<float> x = [area.X, area.X + border.X, area.Z - border.Z, area.Z];
        ReadOnlySpan<float> y = [area.Y, area.Y + border.Y, area.W - border.W, area.W];
        ReadOnlySpan<float> u = [uv.X, uv.X + uvBorder.X, uv.Z - uvBorder.Z, uv.Z];
        ReadOnlySpan<float> v = [uv.Y, uv.Y + uvBorder.Y, uv.W - uvBorder.W, uv.W];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (x[column + 1] > x[column] && y[row + 1] > y[row])
                    mesh.AddQuad(new Vector4(x[column], y[row], x[column + 1], y[row + 1]), new Vector4(u[column], v[row], u[column + 1], v[row + 1]), color);
    }

    private void FillTiled(MeshBuilder mesh, Vector4 area, Vector4 uv, Color32 color)
    {
        // A tiny tile in a huge rectangle must not eat all memory: it grows instead.
        var tile = Vector2.Max(Sprite!.Area.Size * Units, new Vector2(area.Z - area.X, area.W - area.Y) / 100);
        for (var y = area.Y; y < area.W; y += tile.Y)
            for (var x = area.X; x < area.Z; x += tile.X)
            {
                var end = Vector2.Min(new Vector2(x, y) + tile, new Vector2(area.Z, area.W));
                var share = (end - new Vector2(x, y)) / tile;
                mesh.AddQuad(new Vector4(x, y, end.X, end.Y), new Vector4(uv.X, uv.Y, uv.X + (uv.Z - uv.X) * share.X, uv.Y + (uv.W - uv.Y) * share.Y), color);
            }
    }

    private void FillShare(MeshBuilder mesh, Vector4 area, Vector4 uv, Color32 color)
    {
        if (FillAmount <= 0)
            return;
        if (FillMethod is FillMethod.Horizontal or FillMethod.Vertical)
        {
            // The edge that moves: one of left, bottom, right and top.
            var axis = (int)FillMethod;
            var from = FillOrigin == 0 ? axis : axis + 2;
            var to = FillOrigin == 0 ? axis + 2 : axis;
            area[to] = area[from] + (area[to] - area[from]) * FillAmount;
            uv[to] = uv[from] + (uv[to] - uv[from]) * FillAmount;
            mesh.AddQuad(area, uv, color);
            return;
        }
        RadialFill.Add(mesh, area, uv, color, FillMethod, FillOrigin, FillAmount, IsClockwise);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkVerticesDirty();
    }
}
