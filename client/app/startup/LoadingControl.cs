using Utils;

namespace BrixGame;

/// <summary>What shall happen once when the present loading has ended.</summary>
[ForScripts]
public static class LoadingControl
{
    public static bool IsInLoading;
    public static SafeAction LoadingEndCall;

    public static void LoadingEnd()
    {
        IsInLoading = false;
        var ended = LoadingEndCall;
        LoadingEndCall.Dispose();
        ended.SafeInvoke();
    }
}
