/*
 * Static hooks through which an operation reports its outcome to the shared page or has it hidden.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The common operation page.</summary>
[ForScripts]
public static class UICommonOper
{
    public static SafeAction OperationSuccess;
    public static SafeAction OperationFail;
    public static SafeAction OperationOtherSuccess;
    public static SafeAction HideCommonOper;
}
