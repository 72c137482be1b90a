namespace BrixGame;

/// <summary>The brace that opens pairs.</summary>
public sealed record ManifestPropertyBegin : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.PropertyBegin;
}
