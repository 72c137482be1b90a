using System.Numerics;

namespace BrixGame;

/// <summary>What the bubble with one or two operations shows and does.</summary>
[ForScripts]
public class CommonUIConfig
{
    public string OperationImage = "";
    public int OperationCount;
    public string OperationOtherImage = "";
    public int OperationOtherCount;
    public bool ISShowOperation;
    public bool ISShowOperationOther;
    public Vector3 UIShowPos;
    public Action<Vector3, Vector3, bool>? OperationDrag;
    public Action? CloseExecution;
}
