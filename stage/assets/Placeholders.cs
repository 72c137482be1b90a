namespace Stage;

/// <summary>What stands in, loudly, for an asset that cannot be had.</summary>
internal static class Placeholders
{
    /// <summary>Null where nothing can stand in, as for sounds and texts.</summary>
    public static StageObject? Make(Type type, string name)
    {
        if (type.IsAssignableFrom(typeof(Sprite)) && type != typeof(StageObject))
            return new Sprite(Pictures.Pattern(name), name);
        if (type.IsAssignableTo(typeof(Texture)))
            return Pictures.Pattern(name);
        if (type == typeof(Template))
            return MakeTemplate(name);
        if (type == typeof(Material))
            return new Material(Shader.Find("Hidden/Broken") ?? StandardMaterials.Sprite.Shader, name);
        return type == typeof(Font) ? Font.Default : null;
    }

    /// <summary>A sprite for the farm and an image for screens: each shows only where it belongs.</summary>
    private static Template MakeTemplate(string name)
    {
        var template = TemplateCompiler.Compile(
            DataNode.Parse("""{ "rect": "center 64 64", "SpriteRenderer": { "Sprite": "?" }, "Image": { "Sprite": "?" } }""", name),
            name,
            []);
        foreach (var need in template.Assets)
            need.Asset = Make(typeof(Sprite), name);
        return template;
    }
}
