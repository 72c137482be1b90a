using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>
/// A thing on the farm that is shown by an object of its own. Place, size and direction may be set before that object
/// has loaded; it takes them over when it comes.
/// </summary>
[ForScripts]
public class GameBaseEntity
{
    private readonly List<Component> mAddedScripts = [];
    private Vector3 mPostion;
    private Vector3 mScale = Vector3.One;
    private Vector3 mRotation;

    /// <summary>Tells the last request from those that were withdrawn.</summary>
    private int request;
    private string loadedModel = "";
    private string shownSprite = "";

    public string ResName { get; protected set; } = "";

    public BuildingResType BuildingResType { get; set; }

    /// <summary>The object that shows the thing; none until it has loaded.</summary>
    public SceneObject? DisplayObj { get; protected set; }

    /// <summary>What shows the sprite of a thing that is one.</summary>
    public SpriteRenderer? SpriteRenderer { get; set; }

    /// <summary>The pool to which the object of a sprite goes back.</summary>
    public virtual string ResGoName => "GameSpriteRender";

    public virtual bool NeedSaveOriginal { get; set; }

    public Vector3 Position
    {
        get => mPostion;
        set
        {
            var hasMoved = value.X != mPostion.X || value.Y != mPostion.Y;
            mPostion = value;
            if (!DisplayObj)
                return;

            DisplayObj!.Transform.Position = value;
            if (hasMoved)
                OnSetPostion();
        }
    }

    /// <summary>What the shown object has; zero while there is none.</summary>
    public Vector3 Scale
    {
        get => DisplayObj ? DisplayObj!.Transform.LocalScale : Vector3.Zero;
        set
        {
            mScale = value;
            if (DisplayObj)
                DisplayObj!.Transform.LocalScale = value;
        }
    }

    /// <summary>In degrees.</summary>
    public Vector3 Direction
    {
        get => mRotation;
        set
        {
            mRotation = value;
            if (DisplayObj)
                DisplayObj!.Transform.Euler = value;
        }
    }

    public bool Visible
    {
        get => DisplayObj && DisplayObj!.ActiveSelf;
        set
        {
            if (DisplayObj)
                DisplayObj!.SetActive(value);
        }
    }

    /// <summary>Chooses another picture for the next time that it is loaded.</summary>
    public void SetResName(string name)
    {
        if (!string.IsNullOrEmpty(name))
            ResName = name;
    }

    public virtual void SetPosition(Vector3 position) => Position = position;

    public virtual void Load3D() => Load(DisplayObjCacheMgr.Instance.GetOrLoadAsset, OnLoad3DRes);

    public virtual void Load2D() => Load((name, callback, _) => DisplayObjCacheMgr.Instance.GetOrLoadTexture(name, callback), OnLoad2DRes);

    /// <summary>Adds a component to the shown object; none when it has one from here already.</summary>
    public T? AddComponent<T>()
        where T : Component, new()
    {
        if (!DisplayObj || mAddedScripts.Exists(static script => script.GetType() == typeof(T)))
            return null;

        var component = DisplayObj!.Add<T>();
        mAddedScripts.Add(component);
        return component;
    }

    public T? GetComponent<T>()
        where T : class => DisplayObj ? DisplayObj!.Get<T>() : null;

    public T? GetOrAddComponent<T>()
        where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>Gives the shown object back. What is still loading goes back as soon as it comes.</summary>
    public virtual void Dispose()
    {
        request++;
        if (BuildingResType == BuildingResType.BuildRes2D)
            FreeSprite();
        else if (BuildingResType == BuildingResType.BuildRes3D)
            FreeModel();
    }

    /// <summary>The template's copy has come.</summary>
    protected virtual void OnLoad3DRes(string name, StageObject? thing)
    {
        if (thing is not SceneObject model)
            return;

        if (model != DisplayObj)
            FreeModel();
        (DisplayObj, loadedModel) = (model, name);
        model.SetActive(true);
        Position = mPostion;
        Scale = mScale;
        Direction = mRotation;
    }

    /// <summary>The sprite has come. Who shows sprites takes an object from the pool and calls <see cref="ShowSprite"/>.</summary>
    protected virtual void OnLoad2DRes(string name, StageObject? thing) => Scale = mScale;

    protected virtual void AddCollider()
    {
    }

    /// <summary>The shown object has moved.</summary>
    protected virtual void OnSetPostion()
    {
    }

    /// <summary>Shows another sprite and gives back the one before.</summary>
    protected void ShowSprite(string name, Sprite? sprite)
    {
        if (SpriteRenderer!.Sprite is { } old)
            DisplayObjCacheMgr.Instance.ReleaseAsset(shownSprite, old);
        (SpriteRenderer.Sprite, shownSprite) = (sprite, name);
    }

    private void Load(Action<string, Action<string, StageObject?>, bool> ask, Action<string, StageObject?> onLoad)
    {
        if (string.IsNullOrEmpty(ResName))
            return;

        var mine = ++request;
        ask(ResName, (name, thing) =>
        {
            if (mine == request)
                onLoad(name, thing);
            else
                DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
        }, NeedSaveOriginal);
    }

    private void FreeSprite()
    {
        FreeScripts();
        if (SpriteRenderer)
            ShowSprite("", null);
        DisplayObjCacheMgr.Instance.FreeRes(ResGoName, DisplayObj);
        (DisplayObj, SpriteRenderer) = (null, null);
    }

    private void FreeModel()
    {
        if (!DisplayObj)
            return;

        FreeScripts();
        DisplayObjCacheMgr.Instance.ReleaseAsset(loadedModel, DisplayObj);
        DisplayObj = null;
    }

    /// <summary>The object will be used again by others, who must not find what was added for this thing.</summary>
    private void FreeScripts()
    {
        foreach (var script in mAddedScripts)
            StageObject.Destroy(script);
        mAddedScripts.Clear();
    }
}
