namespace BrixGame;

/// <summary>The brace that closes pairs.</summary>
public sealed record ManifestPropertyEnd : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.PropertyEnd;
}
