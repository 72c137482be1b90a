using Stage;

namespace BrixEngine.Implement;

/// <summary>All entities of the scene, in the order of their making. Whoever joins or leaves during their update does so after it.</summary>
public sealed class BrixSceneEntityContainer : BrixSceneComponent
{
    private readonly List<Entity> mListEntity = [];
    private readonly List<Entity> _adding = [];
    private readonly List<Entity> _deling = [];
    private bool pause;
    private bool _isUpdating;

    /// <summary>Those that wait to join included.</summary>
    internal IEnumerable<Entity> All => mListEntity.Concat(_adding);

    public void AddEntity(Entity obj)
    {
        if (_isUpdating)
        {
            _adding.Add(obj);
            return;
        }

        if (pause)
            obj.Pause();

        mListEntity.Add(obj);
    }

    public Entity? GetEntityByID(string id) => mListEntity.Find(entity => entity.ID == id);

    public Entity? GetEntityByIndex(int index) => index >= 0 && index < mListEntity.Count ? mListEntity[index] : null;

    public int GetEntityCount() => mListEntity.Count;

    public void DelEntity(string id) => DelEntity(GetEntityByID(id));

    public void DelEntity(int idx) => DelEntity(GetEntityByIndex(idx));

    /// <summary>Destroys the entity, also one that never joined.</summary>
    public void DelEntity(Entity? obj)
    {
        if (obj is null)
            return;

        Forget(obj);
        if (!_isUpdating)
            obj.Destroy();
    }

    public void Pause()
    {
        pause = true;
        for (var i = 0; i < mListEntity.Count; i++)
            mListEntity[i].Pause();
    }

    public void Restart()
    {
        pause = false;
        for (var i = 0; i < mListEntity.Count; i++)
            mListEntity[i].Restart();
    }

    /// <summary>Forgets the entities without destroying them.</summary>
    public void Clear() => mListEntity.Clear();

    public override void Update() => UpdateEntity();

    /// <summary>The entities stay: it is for the game to delete those of the level.</summary>
    public override void OnLeave()
    {
        foreach (var entity in All.ToList())
            entity.OnLeaveScene();
    }

    public override void OnDestroy()
    {
        Entity[] all = [.. mListEntity];
        mListEntity.Clear();
        foreach (var entity in all)
        {
            entity.LifeOver = true;
            entity.Destroy();
        }
    }

    /// <summary>Takes the entity off the list. During the update it is noted, and taken off and destroyed afterwards.</summary>
    internal void Forget(Entity obj)
    {
        _adding.Remove(obj);
        if (_isUpdating)
            _deling.Add(obj);
        else
            mListEntity.RemoveAll(entity => entity == obj);
    }

    private static void UpdateOne(Entity entity)
    {
        try
        {
            if (!entity.IsDestroyed)
                entity.Update();
        }
        catch (Exception e)
        {
            Log.Error($"{entity.ID} ({entity.Name}) failed: {e}");
        }
    }

    private void UpdateEntity()
    {
        _isUpdating = true;
        for (var i = 0; i < mListEntity.Count; i++)
            UpdateOne(mListEntity[i]);

        _isUpdating = false;
        for (var i = 0; i < _adding.Count; i++)
            AddEntity(_adding[i]);

        _adding.Clear();
        for (var i = 0; i < _deling.Count; i++)
            DelEntity(_deling[i]);

        _deling.Clear();
    }
}
