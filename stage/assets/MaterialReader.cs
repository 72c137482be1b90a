/*
 * Turns a material's record into a Material in two steps. Read parses the bytes, possibly on a
 * worker, and notes the shader file and textures as needs; the function it returns runs once these
 * are loaded, finds the shader and hands the record's members to Set. An exception in either step
 * fails the whole load, and a placeholder material takes its place.
 */
using System.Numerics;

namespace Stage;

/// <summary>Reads materials.</summary>
/// <remarks>
/// A record with the shader's name or its file, perhaps a queue and keywords, and values by their names in the shader:
/// <c>{ "shader": "water.shader", "keywords": ["FOG"], "_MainTex": "waves.png", "_Color": "#40a0c0", "_Speed": 0.5 }</c>.
/// A texture may be a record: <c>{ "texture": "waves.png", "repeats": true, "mipmaps": true, "scale": [4, 4], "offset": [0.5, 0] }</c>.
/// </remarks>
internal static class MaterialReader
{
    public static Func<StageObject> Read(AssetFile file)
    {
        var data = DataNode.Parse(file.Bytes, file.Source);
        var name = data["shader"]?.Text ?? "";
        // Only a name with this ending is loaded as a file; any other, such as "Hidden/Broken", is
        // left to Shader.Find.
        var shaderFile = name.EndsWith(".shader", StringComparison.Ordinal) ? file.Need(name, typeof(Shader)) : null;
        var textures = new Dictionary<string, AssetReference>();
        // Needs must be complete before Read returns, since they are loaded before the returned
        // function runs. "waves.png" and { "texture": "waves.png" } both count; "#40a0c0" is left
        // for the colour branch in Set.
        foreach (var (key, value) in data.Members)
            if (key != "shader" && (value["texture"] ?? value) is { Kind: DataKind.Text, Text: var text } && !text.StartsWith('#'))
                textures.Add(key, file.Need(text, typeof(Texture)));

        return () =>
        {
            // A shader file that failed to load leaves Asset null, so its name is still tried with
            // Shader.Find before the material is refused.
            var shader = shaderFile?.Asset as Shader ?? Shader.Find(name) ?? throw file.Refuse($"there is no shader \"{name}\"");
            var material = new Material(shader, file.Name);
            foreach (var (key, value) in data.Members)
                Set(material, key, value, textures.GetValueOrDefault(key)?.Asset as Texture, file);
            return material;
        };
    }

    /// <summary>
    /// Goes by the key first, then by the form of the value; text is tried as a colour before it
    /// counts as a texture. [0.5, 2] becomes the vector (0.5, 2, 0, 0), while an empty list or five
    /// numbers are refused.
    /// </summary>
    private static void Set(Material material, string key, DataNode value, Texture? texture, AssetFile file)
    {
        if (key == "shader")
            return;
        if (key == "queue")
            material.Queue = (int)value.Number;
        else if (key == "keywords")
            value.Items.ForEach(item => material.SetKeyword(item.Text, true));
        else if (value.Kind == DataKind.Text && Color.TryParse(value.Text, out var color))
            material.Set(key, color);
        else if (value.Kind == DataKind.Text)
            material.Set(key, texture);
        else if (value["texture"] is not null)
            SetTexture(material, key, value, texture, file);
        else if (value.Kind == DataKind.Number)
            material.Set(key, (float)value.Number);
        else if (value.Kind == DataKind.List && value.Items.Count is > 0 and <= 4 && value.Items.TrueForAll(static i => i.Kind == DataKind.Number))
            material.Set(key, new Vector4(Part(value, 0), Part(value, 1), Part(value, 2), Part(value, 3)));
        else
            throw file.Refuse($"{key} takes a number, up to four numbers, a colour or a texture");
    }

    /// <summary>
    /// Repeats and mipmaps change the texture object itself, which others that loaded the same
    /// picture share; scale and offset are set on this material under the key.
    /// </summary>
    private static void SetTexture(Material material, string key, DataNode record, Texture? texture, AssetFile file)
    {
        material.Set(key, texture);
        foreach (var (name, value) in record.Members)
        {
            switch (name)
            {
                case "texture":
                    break;
                case "repeats":
                    texture?.Repeats = value.IsTrue;
                    break;
                case "mipmaps":
                    texture?.HasMipmaps = value.IsTrue;
                    break;
                case "scale":
                    material.SetTextureScale(key, new Vector2(Part(value, 0), Part(value, 1)));
                    break;
                case "offset":
                    material.SetTextureOffset(key, new Vector2(Part(value, 0), Part(value, 1)));
                    break;
                default:
                    throw file.Refuse($"{key} has no \"{name}\": texture, repeats, mipmaps, scale or offset");
            }
        }
    }

    private static float Part(DataNode list, int index) => index < list.Items.Count ? (float)list.Items[index].Number : 0;
}
