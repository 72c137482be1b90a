namespace BrixGame;

/// <summary>A word, or what stands in double quotes.</summary>
public sealed record ManifestStringToken : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.String;
}
