using System.Numerics;
using BrixEngine;
using Stage;
using Tessel;

namespace BrixGame;

/// <summary>An animal that lives on the farm. Scripts decide where it goes and what it does.</summary>
[ForScripts]
public class Animal : MapBaseEntity
{
    /// <summary>The key under which a picked object holds its animal.</summary>
    public const string Animal_ControllerKey = "Animal_CONTROLLER";

    /// <summary>In front of the buildings, while it is carried to its pen.</summary>
    private const float CarriedDepth = -12;

    private const int InFrontOfOthers = 3001;

    private static readonly Color Forbidden = new(1, 0, 0);
    private static Material? AnimaFrontShowMaterial;

    /// <summary>For scripts that let a state machine move the animal.</summary>
    public StateManager? mStateManager;

    /// <summary>What that machine acts on.</summary>
    public Node? mNodeBehaviour;

    private List<Renderer>? CacheRenders;
    private Material?[] DefaultModelMaterial = [];
    private ClipPlayer? mAnimation;
    private MaterialState mMaterialState;

    public Animal() => IsNeedAddCollider = true;

    /// <summary>How it looks while the player does something with it.</summary>
    public enum MaterialState
    {
        Normal = 0,
        Select = 1,
        Place = 2,
        CannotPlace = 3,
    }

    public Vector3 ColliderSize { get; set; } = Vector3.One;

    public Vector3 ColliderCenter { get; set; }

    /// <summary>The model's name; setting another one loads it.</summary>
    public string AnimalName
    {
        get => ResName;
        set => SetAnimalRes(value);
    }

    public virtual string StandAnimation => "";

    public override float Width => throw NoFootprint();

    public override float Height => throw NoFootprint();

    public override float ColliderWidth => throw NoFootprint();

    public override float ColliderHeight => throw NoFootprint();

    /// <summary>The animal that a picked object belongs to.</summary>
    public static Animal? GetAnimalByObject(SceneObject? thing) => thing?.Get<ControllerExt>()?.getParam(Animal_ControllerKey) as Animal;

    public static bool CheckBuildISInSceneBorder(Vector3 worldPoint) => ScreenEdge.Scroll(worldPoint);

    public void SetAnimalRes(string name)
    {
        if (name.Length == 0 || name == ResName)
            return;

        (BuildingResType, ResName) = (BuildingResType.BuildRes3D, name);
        Load3D();
    }

    /// <summary>Plays one of the model's clips; one that plays already goes on.</summary>
    public void Play(string clip)
    {
        if (mAnimation && !mAnimation!.IsPlayingClip(clip))
            mAnimation.CrossFade(clip);
    }

    /// <summary>Notes another look without showing it.</summary>
    public void SetMaterialState(MaterialState state) => mMaterialState = state;

    public virtual void ClickAnimal(bool isUserClick)
    {
    }

    public virtual void LongTapBuilding()
    {
    }

    public virtual void LongTapBuildingStart()
    {
    }

    public virtual void LongTapBuildingEnd()
    {
    }

    /// <summary>Lets it shine through whatever stands before it.</summary>
    public void ChangeToSelectMaterial()
    {
        if (!Enter(MaterialState.Select))
            return;

        AnimaFrontShowMaterial ??= SceneLooks.Make("Unlit/HighlightAnimal_ShowFront");
        AnimaFrontShowMaterial.Queue = InFrontOfOthers;
        foreach (var renderer in CacheRenders!)
        {
            AnimaFrontShowMaterial.MainTexture = DefaultModelMaterial[0]?.MainTexture;
            renderer.SharedMaterial = AnimaFrontShowMaterial;
        }
    }

    public void RevertToNormalMaterial()
    {
        if (!Enter(MaterialState.Normal))
            return;

        for (var i = 0; i < CacheRenders!.Count; i++)
            CacheRenders[i].SharedMaterial = DefaultModelMaterial[i];
    }

    /// <summary>It may live here.</summary>
    public virtual void CanPlaceStateEffect() => Tint(MaterialState.Place, Color.White);

    /// <summary>It may not live here.</summary>
    public virtual void CannotPlaceEffect() => Tint(MaterialState.CannotPlace, Forbidden);

    /// <summary>It comes out of a screen and follows the finger.</summary>
    /// <returns>Whether the finger is near the screen's edge.</returns>
    public bool UIScreenDrag(Vector2 screenPoint)
    {
        Position = BrixRoot.BrixCamera.Camera.ScreenRay(screenPoint).Origin with { Z = CarriedDepth };
        return CheckBuildISInSceneBorder(Position);
    }

    /// <summary>The finger has moved.</summary>
    /// <param name="offset">How far the map would go with it: the animal goes the other way.</param>
    public void OnLongTapDrag(Vector3 offset)
    {
        Position -= offset;
        CheckBuildISInSceneBorder(Position);
    }

    public override void Dispose()
    {
        GiveLookBack();
        mAnimation = null;
        base.Dispose();
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        var isSelected = mMaterialState == MaterialState.Select;
        GiveLookBack();
        base.OnLoad3DRes(name, thing);
        if (!DisplayObj)
            return;

        mAnimation = DisplayObj!.GetInChildren<ClipPlayer>();
        if (isSelected)
            ChangeToSelectMaterial();
    }

    protected override void AddCollider()
    {
        var collider = DisplayObj!.GetOrAdd<BoxCollider>();
        (collider.Size, collider.Center, collider.Enabled) = (ColliderSize, ColliderCenter, true);
        SetControllerExt();
    }

    protected override void SetControllerExt()
    {
        var controller = DisplayObj!.GetOrAdd<ControllerExt>();
        controller.Clear();
        controller.addParam(Animal_ControllerKey, this);
    }

    private static NotImplementedException NoFootprint() => new("Animals cover no cells.");

    /// <summary>The model goes: others get it as it was.</summary>
    private void GiveLookBack()
    {
        RevertToNormalMaterial();
        CacheRenders = null;
    }

    private void Tint(MaterialState state, Color color)
    {
        if (!Enter(state))
            return;

        foreach (var renderer in CacheRenders!)
            renderer.Material!.Color = color;
    }

    /// <summary>Notes another look. Answers whether there is something to show it on.</summary>
    private bool Enter(MaterialState state)
    {
        if (mMaterialState == state)
            return false;

        mMaterialState = state;
        if (!DisplayObj)
            return false;

        CacheRender();
        return CacheRenders!.Count > 0;
    }

    private void CacheRender()
    {
        if (CacheRenders is not null)
            return;

        CacheRenders = DisplayObj!.GetAllInChildren<Renderer>(includeInactive: true);
        DefaultModelMaterial = [.. CacheRenders.Select(static renderer => renderer.SharedMaterial)];
    }
}
