using System.Collections.Concurrent;
using System.Numerics;

namespace Stage;

/// <summary>A shader with its values.</summary>
public sealed class Material : StageObject
{
    private static readonly ConcurrentDictionary<string, int> tilings = [];

    private int? queue;
    private HashSet<string>? keywords;
    private (Shader? Shader, int Version) maskFor;
    private int mask, keywordVersion;
    private Material? replaced;

    public Material(Shader shader, string name = "") => (Shader, Name) = (shader, name);

    public Material(Material other)
    {
        (Shader, Name, queue) = (other.Shader, other.Name, other.queue);
        CopyValues(other);
    }

    private Material(Shader shader, ShaderValues shared) => (Shader, Values) = (shader, shared);

    /// <summary>May be exchanged; the values stay.</summary>
    public Shader Shader { get; set; }

    public ShaderValues Values { get; } = new();

    /// <summary>The renderer that made this copy for itself.</summary>
    internal Renderer? Owner { get; init; }

    /// <summary>The shader's queue unless set.</summary>
    public int Queue { get => queue ?? Shader.Queue; set => queue = value; }

    public Color Color { get => GetColor(ShaderProperty.Color); set => Set(ShaderProperty.Color, value); }

    public Texture? MainTexture { get => GetTexture(ShaderProperty.MainTex); set => Set(ShaderProperty.MainTex, value); }

    /// <summary>Whether the shader knows the property or the material has a value for it.</summary>
    public bool Has(string property) => Has(ShaderProperty.Number(property));

    public bool Has(int property) => Values.Has(property) || Shader.Defaults.Has(property);

    public void Set(int property, float value) => Values.Set(property, value);

    public void Set(int property, Vector4 value) => Values.Set(property, value);

    public void Set(int property, Color value) => Values.Set(property, (Vector4)value);

    public void Set(int property, in Matrix4x4 value) => Values.Set(property, value);

    public void Set(int property, Texture? value) => Values.Set(property, value);

    public void Set(string property, float value) => Set(ShaderProperty.Number(property), value);

    public void Set(string property, Vector4 value) => Set(ShaderProperty.Number(property), value);

    public void Set(string property, Color value) => Set(ShaderProperty.Number(property), value);

    public void Set(string property, in Matrix4x4 value) => Set(ShaderProperty.Number(property), value);

    public void Set(string property, Texture? value) => Set(ShaderProperty.Number(property), value);

    public float GetFloat(string property) => GetVector(ShaderProperty.Number(property)).X;

    public float GetFloat(int property) => GetVector(property).X;

    public Vector4 GetVector(int property) =>
        Values.TryGet(property, out Vector4 value) || Shader.Defaults.TryGet(property, out value) ? value : default;

    public Color GetColor(int property)
    {
        var v = GetVector(property);
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public Color GetColor(string property) => GetColor(ShaderProperty.Number(property));

    public Texture? GetTexture(int property) =>
        Values.TryGet(property, out Texture? value) || Shader.Defaults.TryGet(property, out value) ? value : null;

    public Texture? GetTexture(string property) => GetTexture(ShaderProperty.Number(property));

    public void SetTextureScale(string texture, Vector2 scale) => Set(TilingOf(texture), GetTiling(texture) with { X = scale.X, Y = scale.Y });

    /// <summary>How far a texture is shifted, in shares of its size.</summary>
    public Vector2 GetTextureOffset(string texture) => GetTiling(texture) is var tiling ? new Vector2(tiling.Z, tiling.W) : default;

    public void SetTextureOffset(string texture, Vector2 offset) => Set(TilingOf(texture), GetTiling(texture) with { Z = offset.X, W = offset.Y });

    /// <summary>Switches a keyword of the shader on or off for this material.</summary>
    public void SetKeyword(string keyword, bool on)
    {
        if (on)
            (keywords ??= []).Add(keyword);
        else
            keywords?.Remove(keyword);
        keywordVersion++;
    }

    /// <summary>Takes over all values and keywords of another material.</summary>
    public void CopyValues(Material other)
    {
        Values.CopyFrom(other.Values);
        keywords = other.keywords is null ? null : [.. other.keywords];
        keywordVersion++;
    }

    /// <summary>The same values and keywords under another shader; good until the next call.</summary>
    internal Material DrawnWith(Shader shader)
    {
        replaced ??= new Material(shader, Values);
        (replaced.Shader, replaced.keywords, replaced.keywordVersion) = (shader, keywords, keywordVersion);
        return replaced;
    }

    /// <summary>Whether things look the same in both materials, as in a material and its copy.</summary>
    internal bool LooksLike(Material other) =>
        this == other || (Shader == other.Shader && KeywordMask() == other.KeywordMask() && Values.SameAs(other.Values));

    /// <summary>The keywords that are on for this material, a bit each in the order of the shader's list.</summary>
    internal int KeywordMask()
    {
        var wanted = (Shader, keywordVersion + GlobalKeywords.Version);
        if (maskFor == wanted)
            return mask;
        mask = 0;
        for (var i = 0; i < Shader.Keywords.Length; i++)
            if (GlobalKeywords.Has(Shader.Keywords[i]) || keywords?.Contains(Shader.Keywords[i]) == true)
                mask |= 1 << i;
        maskFor = wanted;
        return mask;
    }

    private Vector4 GetTiling(string texture) => Has(TilingOf(texture)) ? GetVector(TilingOf(texture)) : new Vector4(1, 1, 0, 0);

    private static int TilingOf(string texture) => tilings.GetOrAdd(texture, static name => ShaderProperty.Number(name + "Tiling"));
}
