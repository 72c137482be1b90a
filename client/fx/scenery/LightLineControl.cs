using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Turns the beams of light below it, each about its own length, so that the camera sees their broad sides.</summary>
public sealed class LightLineControl : Behaviour
{
    private Transform[] mChildrenTrans = [];
    private Transform? mCamTrans;
    private Quaternion mLastCamQuan;

    /// <summary>The degrees from one direction to another about the normal, from -180 to 180.</summary>
    public static float AngleSigned(Vector3 from, Vector3 to, Vector3 n) =>
        float.RadiansToDegrees(MathF.Atan2(Vector3.Dot(n, Vector3.Cross(from, to)), Vector3.Dot(from, to)));

    protected override void OnStart()
    {
        mChildrenTrans = [.. SceneObject.GetAllInChildren<Transform>()];
        mCamTrans = Camera.Main?.Transform;
        mLastCamQuan = mCamTrans?.Rotation ?? Quaternion.Identity;
    }

    protected override void OnUpdate()
    {
        if (!mCamTrans || mCamTrans!.Rotation == mLastCamQuan)
            return;

        mLastCamQuan = mCamTrans.Rotation;
        BillboardChildren();
    }

    private void BillboardChildren()
    {
        var back = -mCamTrans!.Forward;
        foreach (var child in mChildrenTrans.AsSpan(1))
        {
            if (!child)
                continue;

            var up = child.Up;
            var target = (back - up * Vector3.Dot(up, back)).Unit();
            child.Turn(new Vector3(0, AngleSigned(-child.Forward, target, up), 0));
        }
    }
}
