using System.Numerics;
using BrixEngine.Editor.BrixEngine.util;
using Stage;

namespace BrixEngine.Implement;

/// <summary>What an entity may change on the instance of a template, as it was on arrival: the next user out of the pool gets it as new.</summary>
internal sealed class TemplateState
{
    private readonly List<(Transform Transform, int Layer, Vector3 Position, Quaternion Rotation, Vector3 Scale)> objects = [];
    private readonly List<(Renderer Renderer, bool CastsShadow, int SortingOrder)> renderers = [];
    private readonly List<(Renderer Renderer, Material[] Materials)> models = [];
    private readonly List<(ParticleSystem System, float Speed)> particles = [];
    private readonly List<(ClipPlayer Player, AnimationClip[] Clips, bool AlwaysAnimate)> players = [];
    private readonly List<(Component Component, bool Enabled)> switches = [];
    private readonly List<(Body Body, float Mass, bool UsesGravity, bool IsFrozen, bool DetectsCollisions)> bodies = [];
    private readonly List<(HeadLookController Head, bool Looks)> heads = [];
    private readonly HashSet<Component> own;
    private readonly SceneObject root;

    public TemplateState(SceneObject instance)
    {
        root = instance;
        own = [.. instance.GetAllInChildren<Component>(includeInactive: true)];
        foreach (var component in own)
            Record(component);
    }

    /// <summary>Whether the transform is one of the template's own.</summary>
    public bool Holds(Transform? transform)
    {
        // Every entity that ends asks this about all others, so it makes no closure.
        for (var i = 0; transform is not null && i < objects.Count; i++)
        {
            if (objects[i].Transform == transform)
                return true;
        }

        return false;
    }

    /// <summary>An instance that has lost a material or a part of its physics cannot be as new: it is destroyed, and the next user gets another.</summary>
    public void Restore()
    {
        if (!root)
            return;

        if (HasLostParts())
        {
            StageObject.Destroy(root);
            return;
        }

        root.SetActive(false);
        root.GetAll<Ragdoll>().ForEach(static ragdoll => ragdoll.TakeApart());
        RemoveAdditions();
        foreach (var (transform, layer, position, rotation, scale) in objects.Where(entry => entry.Transform))
            (transform.SceneObject.Layer, transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (layer, position, rotation, scale);

        foreach (var (renderer, castsShadow, sortingOrder) in renderers)
            (renderer.CastsShadow, renderer.SortingOrder) = (castsShadow, sortingOrder);

        foreach (var (renderer, materials) in models.Where(entry => entry.Renderer))
            renderer.SharedMaterials = materials;

        foreach (var (system, speed) in particles)
            system.PlaybackSpeed = speed;

        foreach (var (player, clips, alwaysAnimate) in players)
        {
            player.Stop();
            // The clips get new states: without the speeds, layers and weights of this life.
            (player.Clips, player.AlwaysAnimate) = (clips, alwaysAnimate);
        }

        foreach (var (body, mass, usesGravity, isFrozen, detectsCollisions) in bodies)
            (body.Mass, body.UsesGravity, body.IsFrozen, body.DetectsCollisions) = (mass, usesGravity, isFrozen, detectsCollisions);

        foreach (var (head, looks) in heads)
            head.switchFlag = looks;

        foreach (var (component, enabled) in switches)
            component.Enabled = enabled;
    }

    private bool HasLostParts() =>
        own.Any(static component => component is Collider or Body or Joint && !component)
        || models.Exists(static model => Array.Exists(model.Materials, static material => material is { IsDestroyed: true }));

    private void Record(Component component)
    {
        if (component is Transform transform)
            objects.Add((transform, transform.SceneObject.Layer, transform.LocalPosition, transform.LocalRotation, transform.LocalScale));

        if (component is Renderer renderer)
            renderers.Add((renderer, renderer.CastsShadow, renderer.SortingOrder));

        if (component is MeshRenderer or SkinnedMeshRenderer)
            models.Add(((Renderer)component, [.. ((Renderer)component).SharedMaterials]));

        if (component is ParticleSystem system)
            particles.Add((system, system.PlaybackSpeed));

        if (component is ClipPlayer player)
            players.Add((player, player.Clips, player.AlwaysAnimate));

        if (component is Body body)
            bodies.Add((body, body.Mass, body.UsesGravity, body.IsFrozen, body.DetectsCollisions));

        if (component is HeadLookController head)
            heads.Add((head, head.switchFlag));

        if (component is Renderer or Collider or ClipPlayer)
            switches.Add((component, component.Enabled));
    }

    /// <summary>Sounds, the outline of the bounds and whatever else was put on the object since.</summary>
    private void RemoveAdditions()
    {
        foreach (var added in root.Components.Where(component => component is not Transform && !own.Contains(component)).ToList())
            StageObject.Destroy(added);
    }
}
