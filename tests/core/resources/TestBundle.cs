using Tests.Content;

namespace Tests.Core;

/// <summary>A bundle of templates and texts.</summary>
internal sealed record TestBundle(string[] Assets, string[] Needs, byte[] Bytes, int? Size = null)
{
    /// <summary>A bundle with a template for each plain name, and a text for each with an extension. A text's content may follow behind a "=".</summary>
    public static TestBundle Of(string assets, string needs = "", int? size = null)
    {
        var file = new BundleFile();
        var names = new List<string>();
        foreach (var asset in assets.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var name = asset.Split('=')[0];
            names.Add(name);
            if (name.EndsWith(".scene"))
                file.With(name, """[{ "name": "ground" }]""");
            else if (name.Contains('.'))
                file.With(name, asset[(name.Length + 1)..]);
            else
                file.With(name + ".template", $$"""{ "name": "{{name}}" }""");
        }

        return new TestBundle([.. names], needs.Split(' ', StringSplitOptions.RemoveEmptyEntries), file.ToBytes(), size);
    }
}
