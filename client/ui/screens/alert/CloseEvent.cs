namespace BrixGame;

/// <summary>How a message box was answered.</summary>
[ForScripts]
public sealed class CloseEvent(CloseEvent.CloseTypes detail)
{
    public const int NO = 0;
    public const int YES = 1;
    public const int Close = 2;

    public enum CloseTypes
    {
        Unknown = -1,
        No = NO,
        Yes = YES,

        /// <summary>With none of its buttons.</summary>
        Close = CloseEvent.Close,
    }

    public CloseTypes detail = detail;
}
