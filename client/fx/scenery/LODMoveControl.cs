using Stage;

namespace BrixGame;

/// <summary>Whenever it is switched on, each of its children hands its last child over to its counterpart below "LODROOTS".</summary>
[ForScripts]
public sealed class LODMoveControl : Component
{
    private SceneObject? LOD_0_LODROOTS;

    protected override void OnEnable()
    {
        LOD_0_LODROOTS = SceneObject.Find("LODROOTS");
        if (LOD_0_LODROOTS is not null)
            Move(Transform, LOD_0_LODROOTS.Transform);
    }

    private static void Move(Transform from, Transform to)
    {
        if (from.ChildCount != to.ChildCount)
        {
            Log.Error("childCount error!");
            return;
        }

        for (var i = 0; i < from.ChildCount; i++)
        {
            if (from.Child(i) is { ChildCount: > 0 } giver)
                giver.Child(giver.ChildCount - 1).SetParent(to.Child(i));
        }
    }
}
