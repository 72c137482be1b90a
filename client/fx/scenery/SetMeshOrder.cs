using Stage;

namespace BrixGame;

/// <summary>Gives all meshes of its object a sorting order, and goes.</summary>
public sealed class SetMeshOrder : Component
{
    /// <summary>0 leaves them as they are.</summary>
    public int SetOrderValue;

    protected override void OnCreate()
    {
        if (SetOrderValue != 0)
        {
            foreach (var renderer in SceneObject.GetAllInChildren<MeshRenderer>(includeInactive: true))
                renderer.SortingOrder = SetOrderValue;
        }

        Destroy(this);
    }
}
