using Stage;

namespace BrixEngine;

// The entities that hang on this one.
public partial class Entity
{
    private readonly List<Entity> mAttaches = [];
    private Dictionary<string, Transform>? cachedBindPoints;
    private Entity? attachedTo;

    public bool IsAttachActor { get; set; }

    /// <summary>In the order in which they were added.</summary>
    protected IReadOnlyList<Entity> Attaches => mAttaches;

    /// <summary>The entity's scene; for one that has none, the game's.</summary>
    protected internal Implement.BrixGameScene World => Scene ?? BrixRoot.SceneImp;

    public Transform? GetBindPoint(string name)
    {
        if (!IsLoaded)
            return null;

        cachedBindPoints ??= [];
        if (cachedBindPoints.TryGetValue(name, out var known) && known)
            return known;

        var found = SceneObjectUtil.GetBindPoint(SceneObject, name);
        if (found is not null)
            cachedBindPoints[name] = found;

        return found;
    }

    public IEntity AddAttach(string name, string bd) => AddAttach(name, GetBindPoint(bd));

    public IEntity AddAttach(string name, Transform? tm)
    {
        var attach = (Entity)World.AddEntity(name);
        Attach(attach, tm);
        return attach;
    }

    public void AddAttach(IEntity attach, string bd) => AddAttach(attach, GetBindPoint(bd));

    public void AddAttach(IEntity attach, Transform? tm)
    {
        Attach((Entity)attach, tm);
        attach.Visible = true;
    }

    public IEntity? GetAttchById(string id) => mAttaches.Find(attach => attach.ID == id);

    public IEntity? GetAttchByName(string name) => mAttaches.Find(attach => attach.Name.Contains(name));

    public void RemoveAttach(IEntity? attach, bool noDelete = false)
    {
        if (attach is not Entity entity)
            return;

        if (entity.attachedTo == this)
            entity.LeaveOwner();

        if (noDelete)
            (entity.Parent, entity.Visible) = (null, false);
        else
            World.DelEntity(entity);
    }

    /// <summary>The entity whose object that is: an attached one, or another of the scene that hangs on this one.</summary>
    internal Entity? RiderOf(Transform child) => mAttaches.Concat(World.Container.All).FirstOrDefault(rider => rider.Transform == child);

    protected void Attach(Entity attach, Transform? tm)
    {
        attach.Parent = tm;
        attach.LeaveOwner();
        attach.attachedTo = this;
        mAttaches.Add(attach);
    }

    protected void DestroyAttaches()
    {
        while (mAttaches.Count > 0)
        {
            var attach = mAttaches[0];
            attach.LeaveOwner();
            attach.Destroy();
        }
    }

    private void LeaveOwner()
    {
        attachedTo?.mAttaches.Remove(this);
        attachedTo = null;
    }

    /// <summary>Entities that live on must not ride into the pool on the object, nor follow it there when they load.</summary>
    private void DropRiders()
    {
        if (asDelivered is not { } parts)
            return;

        foreach (var rider in mAttaches.Concat(Scene?.Container.All ?? []).Where(other => parts.Holds(other.mParent)).ToList())
            rider.Parent = null;
    }
}
