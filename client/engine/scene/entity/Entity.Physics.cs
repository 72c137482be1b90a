/*
 * Stores how an entity should behave physically and writes it onto the colliders and bodies of its
 * loaded object. The switches may be set before the load: they are only stored then, and OnLoadRes
 * applies weight, physics and colliders in that order. IsPhysicsDisabled stops these writes and
 * the ragdoll, but not DeletePhysics.
 */
using System.Numerics;
using BrixEngine.Editor.BrixEngine.util;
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
        var ragdoll = SceneObject.GetOrAdd<RagdollBuilder>();
        SceneObject.GetAll<Ragdoll>().ForEach(static earlier => earlier.TakeApart());
        ragdoll.totalMass = mass;
        ragdoll.RagdollBuild();

        // Unit drops the length of the direction, so forceMagtitude alone sets the strength; each
        // body gets the whole impulse, not a share.
        var impulse = SceneObject.Transform.ToWorldDirection(localForceDir).Unit() * forceMagtitude;
        foreach (var part in ragdoll.parts)
            part.Get<Body>()?.AddImpulse(impulse);
    }

    public void DeletePhysics()
    {
        // An instance that loses template parts here is destroyed by TemplateState.Restore instead
        // of being reused.
        List<Component> physical = [.. All<Collider>(), .. All<Joint>(), .. All<Body>()];
        physical.ForEach(StageObject.Destroy);
    }

    /// <summary>Has no effect: a ragdoll is taken apart when the object is given back.</summary>
    public void RagdollCleanUpImmediately()
    {
    }

    private List<T> All<T>() where T : Component => SceneObject?.GetAllInChildren<T>(includeInactive: true) ?? [];

    private void ApplyWeight()
    {
        // Multiplies the present mass, so it must run once per load: with Weight 50 a mass of 8
        // becomes 4, and a second run would make it 2.
        if (!IsPhysicsDisabled)
            All<Body>().ForEach(body => body.Mass *= Weight / 100);
    }

    private void ApplyPhysics()
    {
        if (IsPhysicsDisabled || !IsLoaded)
            return;

        // Overwrites what EnableCollid has set; at the load EnableCollid wins, because OnLoadRes
        // applies it last.
        ApplyColliders(EnablePhysics);
        foreach (var body in All<Body>())
        {
            (body.DetectsCollisions, body.IsFrozen, body.UsesGravity) = (EnablePhysics, !EnablePhysics, EnablePhysics);
            if (EnablePhysics)
                body.WakeUp();
            else
                body.Sleep();
        }
    }

    private void ApplyColliders(bool enabled)
    {
        if (IsPhysicsDisabled || !IsLoaded)
            return;

        foreach (var collider in All<Collider>())
            collider.Enabled = enabled;
    }
}
