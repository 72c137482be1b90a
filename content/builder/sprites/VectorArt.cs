/*
 * Turns an SVG file into a SpritePicture by rewriting its XML first and rasterising it afterwards.
 * The constructor indexes the shared elements by id; Draw only copies from that index, so one
 * file's drawing leaves it unchanged for the next. AddLight must run before AddShared, because the
 * light it adds refers to gradients that AddShared then has to find. What is wrong with a file is
 * reported as a ContentException with its place and a line.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Builder.Sprites;

/// <summary>Draws SVG files.</summary>
/// <remarks>
/// Whatever a file refers to by "#name" and does not define itself comes from the files in "content/shared".
/// A shape with <c>lit="1"</c> is drawn a second time with the gradient "lit" over its colour, so that all things stand in the same light;
/// any other value names another gradient.
/// The outermost element may say how the sprite is used: <c>pivot="0.5 0"</c>, <c>border="24"</c> (left, bottom, right, top) and <c>scale="2"</c> for more pixels.
/// </remarks>
public sealed class VectorArt
{
    private static readonly XNamespace svg = "http://www.w3.org/2000/svg";

    /// <summary>
    /// Elements by id, still with their "lit" attributes; light is added to the copies.
    /// </summary>
    private readonly Dictionary<string, XElement> shared = [];

    public VectorArt(IEnumerable<SourceFile> sharedFiles)
    {
        // An id may occur once in all shared files together, as a reference carries no file name.
        foreach (var file in sharedFiles)
            foreach (var element in Parse(file).Descendants())
                if (element.Attribute("id") is { } id && !shared.TryAdd(id.Value, element))
                    throw new ContentException(file.Place, Line(element), $"\"{id.Value}\" is shared already");
    }

    public SpritePicture Draw(SourceFile file)
    {
        var root = Parse(file).Root!;
        AddLight(root);
        AddShared(root, file);
        var (width, height) = (Length(root, "width", file), Length(root, "height", file));
        // Anything but exactly one number counts as 1.
        var scale = Numbers(root, "scale", file) is [var factor] ? factor : 1;

        using var picture = new SKSvg();
        picture.FromSvg(root.ToString(SaveOptions.DisableFormatting));
        // Broken sizes are rounded up so that nothing is cut off: 33 wide at scale 1.5 gives 50
        // pixels.
        var info = new SKImageInfo((int)MathF.Ceiling(width * scale), (int)MathF.Ceiling(height * scale), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear(SKColors.Transparent);
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawPicture(picture.Picture ?? throw new ContentException(file.Place, 1, "nothing can be drawn"));
        using var pixels = surface.PeekPixels();
        // The pixels are copied because the surface's memory goes when this method ends. The
        // border is given in the file's own units and grows with the scale, so 24 at scale 2
        // becomes 48, while the pivot is a share of the size and stays. PixelsPerUnit grows too,
        // which keeps the shown size the same.
        return new SpritePicture(Path.ChangeExtension(file.Name, ".png"), info.Width, info.Height, pixels.GetPixelSpan().ToArray())
        {
            Pivot = Numbers(root, "pivot", file) is [var x, var y] ? new Vector2(x, y) : new Vector2(0.5f),
            Border = scale * Numbers(root, "border", file) switch
            {
                [var all] => new Vector4(all),
                [var left, var bottom, var right, var top] => new Vector4(left, bottom, right, top),
                _ => default,
            },
            PixelsPerUnit = 100 * scale,
        };
    }

    private static XDocument Parse(SourceFile file)
    {
        try
        {
            return XDocument.Load(new MemoryStream(file.Bytes), LoadOptions.SetLineInfo);
        }
        catch (XmlException e)
        {
            throw new ContentException(file.Place, e.LineNumber, e.Message);
        }
    }

    private static void AddLight(XElement root)
    {
        // The list is taken first, since the loop adds elements to the tree it searches. "lit"
        // goes before the copy is made, so that the copy does not carry it.
        foreach (var shape in root.Descendants().Where(static e => e.Attribute("lit") is not null).ToList())
        {
            var light = shape.Attribute("lit")!.Value;
            shape.Attribute("lit")!.Remove();
            var copy = new XElement(shape);
            copy.SetAttributeValue("fill", $"url(#{(light == "1" ? "lit" : light)})");
            // The copy lies over the shape and only adds light to its fill; a second id would make
            // references ambiguous.
            copy.SetAttributeValue("stroke", null);
            copy.SetAttributeValue("id", null);
            shape.AddAfterSelf(copy);
        }
    }

    /// <summary>Brings in the shared elements that the file needs, and those that they need.</summary>
    private void AddShared(XElement root, SourceFile file)
    {
        // Starts with the file's own ids, so they win over shared ones. Each name is entered once,
        // so elements that refer to each other in a circle do not keep the loop going.
        var known = root.Descendants().Select(static e => e.Attribute("id")?.Value).ToHashSet();
        var open = new Queue<XElement>([root]);
        var definitions = new XElement(svg + "defs");
        while (open.TryDequeue(out var element))
            foreach (var (name, source) in References(element))
            {
                if (!known.Add(name))
                    continue;
                if (!shared.TryGetValue(name, out var found))
                    throw new ContentException(file.Place, Line(source), $"there is no \"#{name}\" here or in content/shared");
                // The index must stay as it is for other files. Shapes inside the copy are lit
                // before it is queued, so that their gradients are looked up as well.
                var copy = new XElement(found);
                AddLight(new XElement("light", copy));
                definitions.Add(copy);
                open.Enqueue(copy);
            }
        root.AddFirst(definitions);
    }

    private static IEnumerable<(string Name, XElement Source)> References(XElement root)
    {
        foreach (var element in root.DescendantsAndSelf())
            foreach (var attribute in element.Attributes())
            {
                // The local name covers both "href" and "xlink:href".
                if (attribute.Name.LocalName == "href" && attribute.Value.StartsWith('#'))
                    yield return (attribute.Value[1..], element);
                // One attribute may hold several references, as "style" can. In "url(#lit)" the
                // name starts at 5 and ends before the bracket at 8.
                for (var at = attribute.Value.IndexOf("url(#", StringComparison.Ordinal); at >= 0; at = attribute.Value.IndexOf("url(#", at + 5, StringComparison.Ordinal))
                    yield return (attribute.Value[(at + 5)..attribute.Value.IndexOf(')', at)], element);
            }
    }

    /// <summary>
    /// Takes one plain number above 0 and up to 4096, before scaling.
    /// </summary>
    private static float Length(XElement root, string attribute, SourceFile file) =>
        Numbers(root, attribute, file) is [> 0 and <= 4096 and var length] ? length : throw new ContentException(file.Place, Line(root), $"the {attribute} is missing");

    /// <summary>
    /// A missing attribute gives an empty array, which the callers' patterns treat as not set.
    /// </summary>
    private static float[] Numbers(XElement root, string attribute, SourceFile file)
    {
        if (root.Attribute(attribute) is not { } found)
            return [];
        try
        {
            return [.. found.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static n => float.Parse(n, CultureInfo.InvariantCulture))];
        }
        catch (FormatException)
        {
            throw new ContentException(file.Place, Line(root), $"{attribute}=\"{found.Value}\" are no numbers");
        }
    }

    /// <summary>
    /// Lines are known only because Parse loads with SetLineInfo.
    /// </summary>
    private static int Line(XObject thing) => ((IXmlLineInfo)thing).LineNumber;
}
