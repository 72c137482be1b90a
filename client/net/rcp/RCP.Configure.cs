namespace BrixGame.Net;

public sealed partial class RCP
{
    /// <summary>How eagerly the channel repeats. Times are in milliseconds.</summary>
    /// <param name="redundantNum">At most this many earlier segments ride along in a packet.</param>
    /// <param name="fastUpdateInterval">How often overdue segments are looked for.</param>
    /// <param name="unaSendInterval">How long the peer may wait for an acknowledgement when nothing else is sent.</param>
    /// <param name="unaResendPacketNum">One look sends no more than one packet above this number.</param>
    /// <param name="resendInterval">A segment is overdue this long after its last transmission.</param>
    public readonly record struct Configure(
        uint redundantNum,
        uint fastUpdateInterval,
        uint unaSendInterval,
        uint unaResendPacketNum,
        uint resendInterval)
    {
        public static readonly Configure ModeDefault = new(3, 400, 300, 20, 300);
    }
}
