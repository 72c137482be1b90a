using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Something in the game's scene that is made from a template. What it is told before the template has come is applied when it comes.</summary>
[BrixGame.ForScripts]
public interface IEntity
{
    /// <summary>Makes an entity of that template under the bind point. The caller loads it; it dies with this one.</summary>
    IEntity AddAttach(string name, string bd);

    IEntity AddAttach(string name, Transform? tm);

    /// <summary>Hangs an entity under the bind point and shows it; it dies with this one.</summary>
    void AddAttach(IEntity attach, string bd);

    void AddAttach(IEntity attach, Transform? tm);

    IEntity? GetAttchById(string id);

    /// <summary>The first attached entity whose template's name contains the text.</summary>
    IEntity? GetAttchByName(string name);

    /// <summary>Sets a colour of the base materials: of all models, or of those on the named object.</summary>
    void SetColor(string name, Color color, string? nodeName = null);

    /// <summary>Shows the models with the effect's shader, in place of any other effect.</summary>
    void ReplaceShader(MaterialEffectInfo info);

    /// <summary>Shows the base materials again.</summary>
    void OriginalShader();

    /// <summary>Shows the effect and makes it the base look.</summary>
    void ReplaceOriginalShader(MaterialEffectInfo info);

    /// <summary>Shows the base materials again if there is an effect of that name, and forgets the effect if asked to.</summary>
    void StopShader(string name, bool destory);

    bool IsOriginalShader();

    /// <summary>Takes in models that have been added since, also into the named effects.</summary>
    void UpdateSharedMaterials(string[] repalceShaderName);

    /// <summary>The shader of the effect that is shown; "Brix" without one.</summary>
    string CurShaderName();

    /// <summary>Takes an attached entity off: deletes it, or only hides it.</summary>
    void RemoveAttach(IEntity? attach, bool noDelete = false);

    LoadPriority Priority { get; set; }

    /// <summary>Draws the bounds as lines, for developers.</summary>
    void ShowBoundLineRenderer(bool showLine);

    /// <summary>None until the template has come.</summary>
    SceneObject? SceneObject { get; }

    /// <summary>The template. Another name gives the object back; <see cref="Load"/> fetches the new one.</summary>
    string Name { get; set; }

    void Load();

    void Reload();

    /// <summary>Unique within the run.</summary>
    string ID { get; }

    /// <summary>The layer of the whole object; -1 keeps the template's.</summary>
    int Layer { get; set; }

    /// <summary>The direction that it faces.</summary>
    Vector3 Orientation { get; set; }

    /// <summary>Under a new parent, the position, rotation and scale that were set last count from that parent.</summary>
    Transform? Parent { get; set; }

    /// <summary>In the world; before the load, within the parent.</summary>
    Vector3 Position { get; set; }

    /// <summary>Has an effect only on a loaded entity.</summary>
    Vector3 LocalPosition { get; set; }

    /// <summary>Has an effect only on a loaded entity.</summary>
    Quaternion LocalRotation { get; set; }

    /// <summary>In the world; before the load, within the parent.</summary>
    Quaternion Rotation { get; set; }

    Vector3 Scale { get; set; }

    /// <summary>Whether the object is active.</summary>
    bool Visible { get; set; }

    /// <summary>Whether its renderers are on. Has an effect only on a loaded entity.</summary>
    bool RenderVisible { get; set; }

    /// <summary>Whether the object and all above it are active.</summary>
    bool GlobalVisible { get; }

    bool EnablePhysics { get; set; }

    bool EnableCollid { get; set; }

    /// <summary>Percent of the template's masses; counts at the next load.</summary>
    float Weight { get; set; }

    /// <summary>How near walking actors come; 0 lets them through.</summary>
    float CollisionRadius { get; set; }

    CollisionTypes CollisionType { get; set; }

    float CollisionWidth { get; set; }

    float CollisionDepth { get; set; }

    /// <summary>Whether, as an attached actor, it plays what its owner plays.</summary>
    bool IsAttachActor { get; set; }

    /// <summary>Whether actors that follow a path walk through it.</summary>
    bool IgnorePathFindingCollision { get; set; }

    CastShadows CastShadows { get; set; }

    /// <summary>Counts at the next load.</summary>
    AnimationCullingType AniCullingType { get; set; }

    /// <summary>Called at the end of every load.</summary>
    Action? OnLoadResource { get; set; }

    void Pause();

    /// <summary>Goes on after <see cref="Pause"/>.</summary>
    void Restart();

    /// <summary>How fast its particles and flying effects run.</summary>
    void SetSpeed(float speed);

    /// <summary>Makes a ragdoll of that mass of the figure and pushes it.</summary>
    void ApplyForce(float forceMagtitude, Vector3 localForceDir, float mass);

    /// <summary>The part of that name, or the object itself for "self"; none before the load.</summary>
    Transform? GetBindPoint(string name);

    /// <summary>False when there are no <see cref="Renderers"/>.</summary>
    bool SetSortingOrder(int order);

    /// <summary>Those that were active at the load; none for an effect.</summary>
    Renderer[]? Renderers { get; }

    /// <summary>Whether the scene counts it among its effects.</summary>
    bool IsEffect { get; set; }

    bool IsAnimationPlaying { get; }

    /// <summary>Whether the template's colliders and bodies are left as they are.</summary>
    bool IsPhysicsDisabled { get; set; }

    /// <summary>Whether no renderers are gathered at the load.</summary>
    bool IsNoRenderer { get; set; }
}
