using System.Numerics;
using Stage;

namespace BrixEngine;

// What the entity bumps into, and what bumps into it.
public partial class Entity
{
    public bool IsPhysicsDisabled { get; set; }

    public float Weight { get; set; } = 100;

    public float CollisionRadius { get; set; } = 0.3f;

    public CollisionTypes CollisionType { get; set; }

    public float CollisionWidth { get; set; }

    public float CollisionDepth { get; set; }

    public bool IgnorePathFindingCollision { get; set; }

    public bool EnablePhysics
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            ApplyPhysics();
        }
    }

    public bool EnableCollid
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            ApplyColliders(value);
        }
    }

    public void ApplyForce(float forceMagtitude, Vector3 localForceDir, float mass)
    {
        if (IsPhysicsDisabled || !IsLoaded)
            return;

        Animation?.Enabled = false;
    }

    public void DeletePhysics()
    {
        foreach (var collider in GetEngineComponentsInChildren<Collider>(includeInactive: true) ?? [])
            StageObject.Destroy(collider);
    }

    /// <summary>Has no effect: a ragdoll is taken apart when the object is given back.</summary>
    public void RagdollCleanUpImmediately()
    {
    }

    private void ApplyPhysics() => ApplyColliders(EnablePhysics);

    private void ApplyColliders(bool enabled)
    {
        if (IsPhysicsDisabled || !IsLoaded)
            return;

        foreach (var collider in SceneObject.GetAllInChildren<Collider>(includeInactive: true))
            collider.Enabled = enabled;
    }
}
