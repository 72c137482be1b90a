using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>An engine object that stands on one asset: it asks for it by name, keeps it, and gives it back at its end.</summary>
public class ObjectRes : ComponentObject
{
    private string mName = "";

    /// <summary>Called after every answer to a request, also after a failed one.</summary>
    public Action? OnResLoaded;

    public ResStatus ResStatus { get; set; }

    /// <summary>The asset, or an instance of it.</summary>
    public StageObject? Object { get; protected set; }

    public virtual LoadPriority Priority { get; set; }

    /// <summary>The asset's name. Another one gives back what is there; it is loaded by <see cref="Load"/>.</summary>
    public virtual string Name
    {
        get => mName;
        set
        {
            CheckAlive();
            if (value == mName)
                return;

            DestoryObject();
            ResStatus = ResStatus.NONE;
            mName = value;
        }
    }

    /// <summary>Asks for the asset, unless that was done before.</summary>
    public virtual void Load()
    {
        CheckAlive();
        if (Name.Length == 0 || ResStatus != ResStatus.NONE)
            return;

        ResStatus = ResStatus.WAIT;
        LoadRes(Name, OnLoadRes);
    }

    public virtual void Reload()
    {
        CheckAlive();
        DestoryObject();
        ResStatus = ResStatus.NONE;
        Load();
    }

    public virtual void LoadRes(string name, Action<string, StageObject?> callback) => BrixRootCore.ResMgr.GetAsset(name, callback, Priority);

    public virtual void Destroy()
    {
        DestoryObject();
        OnDestroy();
    }

    /// <summary>Gives the asset back, or withdraws the request for it.</summary>
    public virtual void DestoryObject()
    {
        if (ResStatus == ResStatus.WAIT)
            BrixRootCore.ResMgr.ReleaseAssetCallback(Name, OnLoadRes);
        else if (ResStatus is ResStatus.OK or ResStatus.ERROR)
            BrixRootCore.ResMgr.ReleaseAsset(Name, Object);

        Object = null;
        ResStatus = ResStatus.DESTROYED;
    }

    /// <summary>The asset has come; it may be missing.</summary>
    public virtual void OnLoadRes(string name)
    {
    }

    /// <summary>Withdraws a request that is still open: it can be made again in the next scene.</summary>
    public virtual void OnLeaveScene()
    {
        if (ResStatus != ResStatus.WAIT)
            return;

        BrixRootCore.ResMgr.ReleaseAssetCallback(Name, OnLoadRes);
        ResStatus = ResStatus.NONE;
    }

    public void OnLoadRes(string name, StageObject? thing)
    {
        CheckAlive();
        if (Object is not null)
            throw new InvalidOperationException("second result for one load");

        Object = thing;
        ResStatus = thing is null ? ResStatus.ERROR : ResStatus.OK;
        OnLoadRes(name);
        OnResLoaded?.Invoke();
    }

    private void CheckAlive()
    {
        if (ResStatus == ResStatus.DESTROYED)
            throw new InvalidOperationException("Entity already destroyed");
    }
}
