using Utils;

namespace BrixGame.Events;

/// <summary>Whether the mail must be saved.</summary>
[ForScripts]
public static class MailMainProj
{
    public static SafeAction<bool> SetNeedSave;
    public static SafeFunc<bool> GetNeedSave;
}
