using msg;
using Utils;

namespace BrixGame.Functions;

/// <summary>Sending, connecting and the login flow.</summary>
[ForScripts]
public static class Net
{
    /// <summary>Sends a message on the game session. Scripts have message classes of their own and send bytes.</summary>
    internal static SafeAction<IMessageBase> Send;

    /// <summary>Arguments: host, port.</summary>
    public static SafeAction<string, int> Connect;

    [NativeOnly] public static SafeAction SelectServer;
    [NativeOnly] public static SafeAction SelectRole;
    public static SafeAction Disconnect;
    public static SafeAction ReturnToLogin;
    [NativeOnly] public static SafeAction SwitchAccount;
    [NativeOnly] public static SafeAction ToggleToActive;
    [NativeOnly] public static SafeAction ToggleToLogin;
    public static SafeAction RestartLogin;
    [NativeOnly] public static SafeAction TryConnectServer;
    [NativeOnly] public static SafeAction OnGotToken;
    [NativeOnly] public static SafeAction<string> KickShowMessage;

    /// <summary>Sends one complete frame unchanged.</summary>
    public static SafeAction<byte[]> SendSerializedMsg;

    /// <summary>Arguments: message id (for the log only), the complete frame, its length (0 means the whole array).</summary>
    public static SafeAction<int, byte[], int> SendRaw;
}
