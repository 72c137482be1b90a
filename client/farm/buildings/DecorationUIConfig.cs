using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>What the pop-up of a decoration is opened with.</summary>
[ForScripts]
public class DecorationUIConfig
{
    public Transform? BindTranform;
    public long BuildId;
    public bool CanStorage;
    public bool CanRotate;

    /// <summary>On the screen.</summary>
    public Vector3 Position;
}
