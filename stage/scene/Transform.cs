using System.Numerics;

namespace Stage;

/// <summary>Where an object is, how it is turned and how large, within its parent; and its place in the tree.</summary>
/// <remarks>Left-handed: x right, y up, z forward. Matrices are for row vectors (<c>point * matrix</c>).</remarks>
public class Transform : Component
{
    private readonly List<Transform> children = [];
    private Vector3 localPosition;
    private Vector3 localScale = Vector3.One;
    private Quaternion localRotation = Quaternion.Identity;
    private Matrix4x4 localToWorld = Matrix4x4.Identity;
    private bool isDirty = true;

    [NoTemplate]
    public Transform? Parent { get; private set; }

    public Transform Root => Parent?.Root ?? this;

    public int ChildCount => children.Count;

    /// <summary>Grows whenever the place in the world may have changed; for caches.</summary>
    public int Version { get; private set; }

    /// <summary>How many active colliders the object has: rays must hear of its moves.</summary>
    internal int ColliderCount { get; set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            OnLocalPositionSet();
            MarkDirty();
            OnMoved();
        }
    }

    /// <summary>Normalised when set; all zero counts as no rotation.</summary>
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = Rotations.Normalise(value);
            MarkDirty();
            OnMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            MarkDirty();
            OnMoved();
        }
    }

    /// <summary>Degrees; turns about z, then x, then y.</summary>
    [NoTemplate]
    public Vector3 LocalEuler
    {
        get => Rotations.ToEuler(localRotation);
        set => LocalRotation = Rotations.FromEuler(value);
    }

    [NoTemplate]
    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocalPoint(value);
    }

    [NoTemplate]
    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Quaternion.Normalize(Parent.Rotation * localRotation);
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * Rotations.Normalise(value);
    }

    [NoTemplate]
    public Vector3 Euler
    {
        get => Rotations.ToEuler(Rotation);
        set => Rotation = Rotations.FromEuler(value);
    }

    /// <summary>The product of all scales from the root down; exact while nothing between is turned.</summary>
    public Vector3 WorldScale => Parent is null ? localScale : Parent.WorldScale * localScale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>Setting it turns the object that way, upright.</summary>
    [NoTemplate]
    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Rotations.Look(value);
    }

    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (isDirty)
            {
                var local = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
                local.Translation = localPosition;
                localToWorld = Parent is null ? local : local * Parent.LocalToWorld;
                isDirty = false;
            }
            return localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    internal Scene? OwnScene { get; set; }

    /// <summary>The place among the siblings; setting it moves the others.</summary>
    [NoTemplate]
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? OwnScene?.IndexOf(SceneObject) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
            {
                OwnScene?.Move(SceneObject, value);
                return;
            }
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent!.ChildrenChanged();
        }
    }

    private List<Transform>? Siblings => Parent?.children;

    public Transform Child(int index) => children[index];

    public List<Transform>.Enumerator GetEnumerator() => children.GetEnumerator();

    public void MoveFirst() => SiblingIndex = 0;

    public void MoveLast() => SiblingIndex = int.MaxValue;

    /// <summary>Moves the object below another one, or among the roots of its scene. A destroyed object stays where it is.</summary>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (IsDestroyed || (parent == Parent && (parent is not null || OwnScene is not null)))
            return;
        for (var at = parent; at is not null; at = at.Parent)
            if (at == this)
                throw new InvalidOperationException($"{SceneObject.Path} cannot be put below itself");
        if (parent is { IsDestroyed: true })
            throw new InvalidOperationException($"{SceneObject.Path} cannot be put below a destroyed object");

        var (position, rotation, scale) = (Position, Rotation, WorldScale);
        var scene = Parent is null ? OwnScene : SceneObject.Scene;
        Leave();
        Parent = parent;
        if (parent is null)
            (scene ?? Scenes.Active).Add(SceneObject);
        else
        {
            parent.children.Add(this);
            parent.ChildrenChanged();
        }
        MarkDirty();
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            LocalScale = parent is null ? scale : Divide(scale, parent.WorldScale);
        }
        OnPlaced();
        SceneObject.RefreshActive();
        SceneObject.TellParentChanged();
    }

    public void DetachChildren()
    {
        foreach (var child in children.ToArray())
            child.SetParent(null);
    }

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 ToLocalPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Turns a direction into the world without scaling it.</summary>
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 ToLocalDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    public void LookAt(Vector3 target, Vector3? up = null)
    {
        var direction = target - Position;
        if (direction.LengthSquared() > 1e-12f)
            Rotation = Rotations.Look(direction, up ?? Vector3.UnitY);
    }

    /// <summary>Turns by Euler degrees about the object's own axes, or the world's.</summary>
    public void Turn(Vector3 euler, bool inWorld = false)
    {
        var turn = Rotations.FromEuler(euler);
        if (inWorld)
            Rotation = turn * Rotation;
        else
            LocalRotation *= turn;
    }

    public void Move(Vector3 offset, bool inWorld = false) => Position += inWorld ? offset : ToWorldDirection(offset);

    internal void MarkDirty()
    {
        Version++;
        if (isDirty)
            return;
        isDirty = true;
        if (ColliderCount > 0)
            Physics.MarkMoved(SceneObject);
        foreach (var child in children)
            child.MarkDirty();
    }

    /// <summary>Leaves parent or scene; the caller puts the transform somewhere else or buries it.</summary>
    internal void Leave()
    {
        if (Parent is { } parent)
        {
            parent.children.Remove(this);
            if (!parent.IsDestroyed)
                parent.ChildrenChanged();
        }
        OwnScene?.Remove(SceneObject);
        Parent = null;
    }

    /// <summary>Takes the place, values and children of another transform of the same object.</summary>
    internal void TakeOver(Transform other)
    {
        (localPosition, localRotation, localScale) = (other.localPosition, other.localRotation, other.localScale);
        Parent = other.Parent;
        OwnScene = other.OwnScene;
        ColliderCount = other.ColliderCount;
        if (ColliderCount > 0)
            Physics.MarkChanged();
        if (Siblings is { } siblings)
            siblings[siblings.IndexOf(other)] = this;
        foreach (var child in other.children)
        {
            child.Parent = this;
            children.Add(child);
        }
        MarkDirty();
        OnPlaced();
    }

    /// <summary>The local position was written from outside.</summary>
    private protected virtual void OnLocalPositionSet() { }

    /// <summary>The transform has another parent.</summary>
    private protected virtual void OnPlaced() { }

    /// <summary>The object itself was moved, turned or scaled, not just an ancestor.</summary>
    private protected virtual void OnMoved() { }

    /// <summary>Children were added, removed, reordered or switched.</summary>
    internal virtual void ChildrenChanged() { }

    /// <summary>Writes the local position without telling anybody but the caches.</summary>
    private protected void Place(Vector3 position)
    {
        if (localPosition == position)
            return;
        localPosition = position;
        MarkDirty();
        OnMoved();
    }

    private static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? a.X : a.X / b.X, b.Y == 0 ? a.Y : a.Y / b.Y, b.Z == 0 ? a.Z : a.Z / b.Z);
}
