namespace BrixGame;

/// <summary>A dash at the start of a line.</summary>
public sealed record ManifestValueBegin : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.ValueBegin;
}
