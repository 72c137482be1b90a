namespace BrixGame;

/// <summary>Where the two translation services are, and what lets the game in.</summary>
public sealed record TranslationSettings(string BaiduAppId, string BaiduSecurityKey, string BaiduUrl, string GoogleTranslateUrl, string GoogleTranslateKey)
{
    /// <summary>Makes them the game's.</summary>
    public void Apply()
    {
        (SDKConfig.BaiduAppId, SDKConfig.BaiduSecurityKey, SDKConfig.BaiduUrl) = (BaiduAppId, BaiduSecurityKey, BaiduUrl);
        (SDKConfig.GoogleTranslateUrl, SDKConfig.GoogleTranslateKey) = (GoogleTranslateUrl, GoogleTranslateKey);
    }

    /// <summary>Without the keys.</summary>
    public override string ToString() => nameof(TranslationSettings);
}
