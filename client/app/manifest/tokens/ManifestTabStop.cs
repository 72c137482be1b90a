/*
 * Carries a run of spaces, whose length AssetBundleManifestDocument takes as indentation.
 */
namespace BrixGame;

/// <summary>A run of blanks.</summary>
public sealed record ManifestTabStop : ManifestToken
{
    public override ManifestTokenTypes Type => ManifestTokenTypes.Tabstop;

    public int Count => Text.Length;
}
