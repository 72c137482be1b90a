namespace BrixEngine.Implement;

/// <summary>The engine's own table of texts. Its lines also have "#" for comments, and values without the separator.</summary>
public sealed class LocaleResource : ResComponent
{
    private readonly Dictionary<string, string> localeValues = [];

    public void AddLanguageResource(string? text, char split) =>
        KeyTexts.Read(text, split, localeValues, line => line.Contains('#') || line.IndexOf(split) != line.LastIndexOf(split));

    public string GetStringByKey(string key) => localeValues.GetValueOrDefault(key, "");

    public string GetStringByKey(string key, IReadOnlyList<string> param) => KeyTexts.Insert(GetStringByKey(key), param);
}
