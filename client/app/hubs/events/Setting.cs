using Utils;

namespace BrixGame.Events;

/// <summary>Volume and language.</summary>
[ForScripts]
public static class Setting
{
    /// <summary>
    /// The first argument tells which setting the number belongs to, so handlers must check it.
    /// </summary>
    public static SafeAction<SETTING_PARAM, float> OnActVolumeAdjustMent;
    public static SafeAction<ConfLanguage> OnActLanguageChange;
}
