/*
 * Stands in for the game's resource cache and decides in which frame each request is answered.
 * Calls through the interface all arrive in Invoke, which sorts them by method name, while tests
 * use the class itself to add assets, set delays and read the counts. A request with a delay waits
 * in a list until NextFrame reaches its frame, so whoever runs the frames must call that once for
 * each.
 */
using System.Reflection;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.UI;

/// <summary>Hands out assets after a number of frames, with the pools and counts of the real cache. It knows nothing else.</summary>
public class SlowResources : DispatchProxy
{
    private readonly Dictionary<string, BrixAsset> assets = [];
    private readonly List<(int Frame, string Name, Action<string, StageObject?> Callback)> waiting = [];
    private int frame;

    /// <summary>Frames until the next request is answered; 0 answers within the call.</summary>
    public Func<int> Delay { get; set; } = static () => 0;

    /// <summary>Makes assets that were not added, when they are first asked for.</summary>
    public Func<string, StageObject?>? Source { get; set; }

    /// <summary>How many instances and assets are in use.</summary>
    public int InUse => assets.Values.Sum(static asset => asset.Reference);

    /// <summary>
    /// Throws for a name that was neither added nor made by Source.
    /// </summary>
    public int InUseOf(string name) => assets[name].Reference;

    /// <summary>Makes one, and puts it in the place of the game's resources.</summary>
    public static SlowResources Install()
    {
        BrixRootCore.ResMgr = Create<IProjectResource, SlowResources>();
        return (SlowResources)(object)BrixRootCore.ResMgr;
    }

    public void Add(string name, StageObject? asset) => assets[name] = new BrixAsset(asset, name, "");

    public void NextFrame()
    {
        frame++;
        // The copy is needed because a callback may add or withdraw requests while the loop runs.
        // A request made in frame 10 with a delay of 3 is answered in frame 13.
        foreach (var due in waiting.Where(answer => answer.Frame <= frame).ToArray())
        {
            // An earlier answer may have withdrawn it.
            if (waiting.Remove(due))
                due.Callback(due.Name, assets[due.Name].GetAsset(out _));
        }
    }

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        switch (method!.Name)
        {
            case nameof(IProjectResource.HasAsset):
                return Find((string)args![0]!) is not null;
            case nameof(IProjectResource.GetAsset):
                Get((string)args![0]!, (Action<string, StageObject?>)args[1]!);
                return null;
            case nameof(IProjectResource.GetString):
                GetText((string)args![0]!, (Action<string, string?>)args[1]!);
                return null;
            case nameof(IProjectResource.ReleaseAsset):
                assets[(string)args![0]!].ReleaseAssetReference((StageObject?)args[1]);
                return null;
            case nameof(IProjectResource.ReleaseAssetCallback):
                // Delegates are equal when target and method are, so the caller may pass a newly
                // made one. Equal requests are all dropped together.
                waiting.RemoveAll(request => request.Name == (string)args![0]! && request.Callback.Equals(args[1]));
                return null;
            case nameof(IProjectResource.GetBundleName):
                return Find((string)args![0]!) is null ? "" : "all";
            case nameof(IProjectResource.OnLeaveScene):
                // The callers are not told, so they have to ask again in the next scene.
                waiting.Clear();
                return null;
            case nameof(IProjectResource.GetScene) or nameof(IProjectResource.PreloadBundle):
                return null;
            default:
                // A method that is not covered fails loudly instead of returning a silent null.
                throw new NotSupportedException(method.Name);
        }
    }

    private BrixAsset? Find(string name)
    {
        // Source is asked only for unknown names, and a null from it is not stored, so the next
        // call asks again.
        if (!assets.ContainsKey(name) && Source?.Invoke(name) is { } made)
            Add(name, made);
        return assets.GetValueOrDefault(name);
    }

    private void GetText(string name, Action<string, string?> callback)
    {
        // An unknown text is answered at once with null, whatever the delay, unlike an unknown
        // asset, which gets no answer at all.
        if (Find(name) is null)
        {
            callback(name, null);
            return;
        }

        Get(name, (_, text) =>
        {
            // The caller receives only the string, so the reference is given back here on its
            // behalf.
            assets[name].ReleaseAssetReference(text);
            callback(name, ((TextAsset)text!).Text);
        });
    }

    private void Get(string name, Action<string, StageObject?> callback)
    {
        if (Find(name) is not { } asset)
            return;

        // Read once for each request, so a random delay can let later requests overtake earlier
        // ones.
        var delay = Delay();
        if (delay == 0)
            callback(name, asset.GetAsset(out _));
        else
            waiting.Add((frame + delay, name, callback));
    }
}
