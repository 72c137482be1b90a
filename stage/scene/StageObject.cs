namespace Stage;

/// <summary>Anything that can be destroyed while others still hold it: scene objects, components, textures, meshes, sounds.</summary>
/// <remarks>As a condition (<c>if (thing)</c>) it is false when it is null or destroyed, at once after the call that destroyed it.</remarks>
public abstract class StageObject
{
    private static int lastId;

    /// <summary>Unique for the life of the process.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    [NoTemplate]
    public virtual string Name { get; set; } = "";

    public bool IsDestroyed { get; internal set; }

    public static implicit operator bool(StageObject? thing) => thing is { IsDestroyed: false };

    /// <summary>Destroys it: from now on it counts as gone, what belongs to it is freed at the end of the frame.</summary>
    public static void Destroy(StageObject? thing)
    {
        if (thing)
            thing!.Bury(atOnce: false);
    }

    /// <summary>Destroys it and frees what belongs to it before the call returns.</summary>
    public static void DestroyNow(StageObject? thing)
    {
        if (thing)
            thing!.Bury(atOnce: true);
    }

    /// <summary>Marks the thing as gone and frees it now or at the end of the frame.</summary>
    internal virtual void Bury(bool atOnce)
    {
        IsDestroyed = true;
        if (atOnce)
            Free();
        else
            Graveyard.Add(this);
    }

    /// <summary>Gives back what the thing holds outside of managed memory.</summary>
    protected internal virtual void Free() { }

    public override string ToString() => $"{GetType().Name} \"{Name}\"";
}
