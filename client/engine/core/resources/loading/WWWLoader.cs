namespace BrixEngine.Implement;

/// <summary>What the queue of loads knows of each: whom it serves, with what, and how urgently.</summary>
public abstract class WWWLoader(Resource resource)
{
    public Resource Resource => resource;

    public string Name => resource.Name;

    public WWWType WWWType { get; set; }

    public LoadPriority Priority { get; set; }

    public LoaderState State { get; set; }
}
