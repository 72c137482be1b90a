namespace BrixGame;

/// <summary>The comma between two pairs.</summary>
public sealed record ManifestComma : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.Comma;
}
