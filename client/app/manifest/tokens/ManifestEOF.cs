namespace BrixGame;

/// <summary>The end of the text.</summary>
public sealed record ManifestEOF : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.EOF;
}
