namespace Stage;

/// <summary>A picture for drawing: 32-bit pixels, rows from the bottom up, colours multiplied by their alpha. The graphics card gets it when it is first drawn.</summary>
public class Texture : StageObject
{
    private byte[]? pixels;

    public Texture(int width, int height, byte[]? rgba = null, string name = "")
    {
        (Width, Height, pixels, Name) = (width, height, rgba, name);
        if (rgba is not null && rgba.Length != width * height * 4)
            throw new ArgumentException($"{name}: {rgba.Length} bytes for {width} x {height} pixels");
    }

    /// <summary>One white pixel.</summary>
    public static Texture White { get; } = new(1, 1, [255, 255, 255, 255], "white");

    public int Width { get; }

    public int Height { get; }

    public TextureFilter Filter { get; set => field = Noted(field, value); } = TextureFilter.Bilinear;

    /// <summary>Whether coordinates outside 0 to 1 repeat the picture instead of its border.</summary>
    public bool Repeats { get; set => field = Noted(field, value); }

    public bool HasMipmaps { get; set => field = Noted(field, value); }

    /// <summary>The pixels, four bytes each; null where only the graphics card has them.</summary>
    public byte[]? Pixels
    {
        get => pixels;
        set
        {
            pixels = value;
            MarkChanged(0, Height);
        }
    }

    /// <summary>Grows with every change of the pixels, or of how they are read.</summary>
    internal int Version { get; private set; }

    /// <summary>The rows that have changed since the graphics card got them: first, and one past the last.</summary>
    internal (int First, int End) ChangedRows { get; set; }

    /// <summary>The graphics card's number for it and the version that it has; the renderer's business.</summary>
    internal uint GpuId;

    internal int GpuVersion = -1;

    /// <summary>Tells that some rows of <see cref="Pixels"/> were written in place.</summary>
    public void MarkChanged(int firstRow, int rows)
    {
        var (first, end) = ChangedRows;
        ChangedRows = first == end ? (firstRow, firstRow + rows) : (Math.Min(first, firstRow), Math.Max(end, firstRow + rows));
        Version++;
    }

    /// <summary>Whoever still knows it, such as a canvas that was not drawn since, does not keep its pixels in memory.</summary>
    protected internal override void Free()
    {
        pixels = null;
        GpuBin.Texture(this);
    }

    /// <summary>A texture that nobody holds any more leaves the graphics card too.</summary>
    ~Texture() => GpuBin.Texture(this);

    private T Noted<T>(T old, T setting)
    {
        if (!EqualityComparer<T>.Default.Equals(old, setting))
            Version++;
        return setting;
    }
}
