namespace BrixGame;

/// <summary>Where the two translation services are, and what lets the game in.</summary>
public sealed record TranslationSettings(
    string SignedTranslationId,
    string SignedTranslationSecret,
    string SignedTranslationUrl,
    string KeyedTranslationUrl,
    string KeyedTranslationKey)
{
    /// <summary>Makes them the game's.</summary>
    public void Apply()
    {
        (SDKConfig.SignedTranslationId, SDKConfig.SignedTranslationSecret, SDKConfig.SignedTranslationUrl) = (SignedTranslationId, SignedTranslationSecret, SignedTranslationUrl);
        (SDKConfig.KeyedTranslationUrl, SDKConfig.KeyedTranslationKey) = (KeyedTranslationUrl, KeyedTranslationKey);
    }

    /// <summary>Without the keys.</summary>
    public override string ToString() => nameof(TranslationSettings);
}
