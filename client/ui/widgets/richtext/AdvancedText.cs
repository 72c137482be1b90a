using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A text with links that can be tapped, and with the pictures of an image font among its letters.</summary>
public class AdvancedText : Text, IClickHandler
{
    private const string ImagesName = "Images";
    private const string LinesName = "_lines";

    private readonly HrefText m_hrefText = new();
    private ReplacementInfo info = new("", []);

    // What the text read when its links and pictures were last looked for.
    private string originalText = "";

    private bool isTextDirty = true;
    private bool isLineUpdate = true;
    private bool isAwake;
    private AdvancedTextImage? m_CachedInputRenderer;

    /// <summary>The text as it was written, with links and keys of pictures.</summary>
    [NoTemplate]
    public string text { get => Content; set => Content = value; }

    /// <summary>The height of the pictures; 0 for that of the letters.</summary>
    public float imageSize { get; set => Change(ref field, value); }

    /// <summary>By how much every picture stands further to the right than the one before.</summary>
    public float XOffset { get; set => Change(ref field, value); }

    /// <summary>Whether the text is nothing but keys of pictures, which stand in a row.</summary>
    public bool OnlyImage { get; set => Change(ref field, value); }

    /// <summary>Whether the pictures stop touches.</summary>
    public bool RayCastTarget
    {
        get;
        set
        {
            field = value;
            if (m_CachedInputRenderer)
                m_CachedInputRenderer!.TakesTouches = value;
        }
    }

    public ImageFont? ImageFont
    {
        get;
        set
        {
            Change(ref field, value);
            if (isAwake)
                CheckImage();
        }
    }

    /// <summary>Gets the name of the link that was tapped.</summary>
    [NoTemplate]
    public Action<string>? HrefClickEvent { get; set; }

    protected override string Shown
    {
        get
        {
            GenerateText();
            return info.ReplacedText;
        }
    }

    internal bool HasLinks => m_hrefText.getHrefList.Count > 0;

    /// <summary>Takes the meaning out of tags that a player has typed: they are shown as they were written.</summary>
    [ForScripts]
    public static string Escape(string typed) => typed.Replace("<", "<\u200b", StringComparison.Ordinal).Replace("[", "[\u200b", StringComparison.Ordinal);

    public override void MarkVerticesDirty()
    {
        base.MarkVerticesDirty();
        isLineUpdate = true;
        if (m_CachedInputRenderer)
            m_CachedInputRenderer!.MarkVerticesDirty();
    }

    /// <summary>Only links take touches; all others are meant for what lies behind the text.</summary>
    public override bool IsHit(Vector2 point) => LinkAt(point) is not null;

    public void OnClick(PointerEvent e)
    {
        if (Rect.TryScreenToLocal(e.Position, e.PressCamera, out var point) && LinkAt(point) is { } link)
            HrefClickEvent?.Invoke(link.name);
    }

    internal void FillImages(MeshBuilder mesh)
    {
        var color = Color32.White with { A = ((Color32)Color).A };
        GenerateText();
        if (OnlyImage)
            SetOnlyImage(mesh, color);
        else
            SetImageFont(mesh, color);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        isAwake = true;
        CheckImage();
    }

    protected override void OnLateUpdate()
    {
        if (!isLineUpdate)
            return;

        isLineUpdate = false;
        GenerateText();
        TakesTouches = HasLinks && !GuideUtil.Blocks(this);
        SetLink();
        DrawUnderlines();
    }

    protected override void Fill(MeshBuilder mesh)
    {
        if (!OnlyImage)
            base.Fill(mesh);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        isTextDirty = true;
        MarkAllDirty();
    }

    /// <summary>Turns the text as it was written into the one that is laid out. A fade or a new size leaves that as it is.</summary>
    private void GenerateText()
    {
        if (!isTextDirty && originalText == Content)
            return;

        (isTextDirty, originalText) = (false, Content);
        var resolved = OnlyImage ? Content : m_hrefText.resolveText(Content);
        info = ImageFont ? ImageFont!.ReplaceText(resolved, imageSize, OnlyImage) : new ReplacementInfo(resolved, []);
        foreach (var link in m_hrefText.getHrefList)
            (link.startIndex, link.endIndex) = (info.Follow(link.startIndex), info.Follow(link.endIndex));
    }

    /// <summary>Hands the font's texture to the object that draws the pictures.</summary>
    private void CheckImage()
    {
        if (!ImageFont)
            return;

        if (!m_CachedInputRenderer)
        {
            // A copy of a text has a copy of its pictures.
            m_CachedInputRenderer = Cover(ImagesName).GetOrAdd<AdvancedTextImage>();
            m_CachedInputRenderer.TakesTouches = RayCastTarget;
        }

        m_CachedInputRenderer!.ImageTexture = ImageFont!.Texture;
    }

    /// <summary>An object that has this one's rectangle and space.</summary>
    private SceneObject Cover(string name)
    {
        var cover = SceneObject.Child(name) ?? new SceneObject(name, SceneObject, rect: true);
        cover.Rect!.Pivot = Rect.Pivot;
        cover.Rect.Stretch();
        return cover;
    }

    /// <summary>Puts each picture into the room that its tag keeps among the letters.</summary>
    private void SetImageFont(MeshBuilder mesh, Color32 color)
    {
        Layout.Generate(Shown, Settings);
        var corners = Layout.Vertices;
        for (var i = 0; i < info.Symbols.Length; i++)
        {
            var symbol = info.Symbols[i];
            var (upperLeft, lowerRight) = (corners[symbol.NowIndex * 4].Position, corners[symbol.NowIndex * 4 + 2].Position);
            // What is cut off with its line has no size.
            if (lowerRight.X > upperLeft.X)
                mesh.AddQuad(new Vector4(upperLeft.X + i * XOffset, lowerRight.Y, lowerRight.X + i * XOffset, upperLeft.Y), symbol.UV, color);
        }
    }

    /// <summary>Hangs the pictures in a row from the upper edge.</summary>
    private void SetOnlyImage(MeshBuilder mesh, Color32 color)
    {
        var area = Rect.Rect;
        var total = -XOffset;
        foreach (var symbol in info.Symbols)
            total += WidthOf(symbol) + XOffset;

        var x = area.MinX + (area.Width - total) * Alignment.Shares().X;
        foreach (var symbol in info.Symbols)
        {
            mesh.AddQuad(new Vector4(x, area.MaxY - FontSize, x + WidthOf(symbol), area.MaxY), symbol.UV, color);
            x += WidthOf(symbol) + XOffset;
        }
    }

    private float WidthOf(SymbolSpriteInfo symbol) => symbol.ImageW / symbol.ImageH * FontSize;

    private HrefInfo? LinkAt(Vector2 point)
    {
        foreach (var link in m_hrefText.getHrefList)
        {
            foreach (var box in link.boxes)
            {
                if (box.Contains(point))
                    return link;
            }
        }

        return null;
    }

    /// <summary>Finds out where the links are, line by line.</summary>
    private void SetLink()
    {
        if (m_hrefText.getHrefList.Count == 0)
            return;

        Layout.Generate(Shown, Settings);
        var corners = Layout.Vertices;
        foreach (var link in m_hrefText.getHrefList)
        {
            link.color = corners[link.startIndex * 4].Color;
            link.boxes.Clear();
            foreach (var line in Layout.Lines)
            {
                var (left, right) = (float.MaxValue, float.MinValue);
                for (var i = Math.Max(link.startIndex, line.Start); i < Math.Min(link.endIndex, line.End); i++)
                {
                    if (corners[i * 4 + 1].Position.X <= corners[i * 4].Position.X)
                        continue;

                    left = Math.Min(left, corners[i * 4].Position.X);
                    right = Math.Max(right, corners[i * 4 + 1].Position.X);
                }

                if (right > left)
                    link.boxes.Add(new Rect(left, line.Top - line.Height, right - left, line.Height));
            }
        }
    }

    /// <summary>Draws a line below every box of every link; those left over from longer texts wait for the next one.</summary>
    private void DrawUnderlines()
    {
        if (m_hrefText.getHrefList.Count == 0 && SceneObject.Child(LinesName) is null)
            return;

        var lines = Cover(LinesName);
        var used = 0;
        foreach (var link in m_hrefText.getHrefList)
        {
            foreach (var box in link.boxes)
                DrawUnderline(lines, used++, box, (Color)link.color);
        }

        ClearLine(lines, used);
    }

    private static void ClearLine(SceneObject lines, int from)
    {
        for (var i = from; i < lines.Transform.ChildCount; i++)
            lines.Transform.Child(i).SceneObject.SetActive(false);
    }

    private void DrawUnderline(SceneObject lines, int number, Rect box, Color color)
    {
        var line = number < lines.Transform.ChildCount
            ? lines.Transform.Child(number).SceneObject
            : new SceneObject("Underline", lines, rect: true);
        line.SetActive(true);
        var image = line.GetOrAdd<Image>();
        (image.Color, image.TakesTouches) = (color, false);
        image.Rect.AnchorMin = image.Rect.AnchorMax = Rect.Pivot;
        image.Rect.Pivot = new Vector2(0, 1);
        // Close below the letters' feet.
        image.Rect.AnchoredPosition = new Vector2(box.MinX, box.MinY + box.Height * 0.14f);
        image.Rect.SizeDelta = new Vector2(box.Width, Math.Max(1, box.Height / 16));
    }
}
