using System.Diagnostics.CodeAnalysis;
using Stage;

namespace BrixEngine;

/// <summary>An engine object whose asset is the instance of a template.</summary>
public class SceneObjectRes : ObjectRes
{
    private SceneObject? sceneObject;

    /// <summary>The loaded object. Setting it is <see cref="SetSceneObject"/>.</summary>
    [DisallowNull]
    public SceneObject? SceneObject
    {
        get => sceneObject;
        set => SetSceneObject(value);
    }

    public Transform? Transform => sceneObject?.Transform;

    /// <summary>Whether there is an object, and nobody has destroyed it.</summary>
    [MemberNotNullWhen(true, nameof(SceneObject), nameof(Transform))]
    public bool IsLoaded => sceneObject;

    /// <summary>Takes an object that exists already as if it had just been loaded. What was held or asked for before is given up.</summary>
    public void SetSceneObject(SceneObject obj)
    {
        if (ResStatus is not (ResStatus.NONE or ResStatus.DESTROYED) && obj != Object)
            DestoryObject();

        (ResStatus, Object) = (ResStatus.OK, obj);
        OnLoadRes(obj.Name);
    }

    public override void OnLoadRes(string name)
    {
        sceneObject = Object as SceneObject;
        if (!IsLoaded)
            ResStatus = ResStatus.ERROR;
        else
            KeepAcrossScenes();
    }

    public override void DestoryObject()
    {
        sceneObject = null;
        base.DestoryObject();
    }

    public T? AddEngineComponent<T>()
        where T : Component, new()
    {
        if (!IsLoaded)
            return null;

        KeepAcrossScenes();
        return SceneObject.Add<T>();
    }

    public T? GetEngineComponent<T>()
        where T : class => IsLoaded ? SceneObject.Get<T>() : null;

    public List<T>? GetEngineComponentsInChildren<T>(bool includeInactive)
        where T : class => IsLoaded ? SceneObject.GetAllInChildren<T>(includeInactive) : null;

    /// <summary>Makes the object the asset, without any of the steps of loading.</summary>
    protected void Hold(SceneObject obj)
    {
        ResStatus = ResStatus.OK;
        Object = sceneObject = obj;
    }

    /// <summary>The object lives until it is given back, not until its scene goes. One that hangs below another shares that one's fate.</summary>
    protected void KeepAcrossScenes()
    {
        if (IsLoaded && Transform.Parent is null)
            SceneObject.KeepAcrossScenes();
    }
}
