using Utils;

namespace BrixGame.Events;

/// <summary>Actions on another player's profile.</summary>
[ForScripts]
public static class LookPlayerInfo
{
    public static SafeAction<INFO_FUNCTION_TYPE> OnActLookPlayerInfoEvent;
}
