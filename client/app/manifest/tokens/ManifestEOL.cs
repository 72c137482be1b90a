namespace BrixGame;

/// <summary>The end of a line.</summary>
public sealed record ManifestEOL : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.EOL;
}
