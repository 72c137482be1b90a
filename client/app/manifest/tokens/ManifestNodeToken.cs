namespace BrixGame;

/// <summary>The colon behind a name.</summary>
public sealed record ManifestNodeToken : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.Node;
}
