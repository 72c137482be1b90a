using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Plotmere;
using Stage;
using Tests.Tables;
using Tests.UI;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

/// <summary>A field under the map's camera, with the trays and the head widgets over it.</summary>
public abstract class FieldFixture : ScreenFixture
{
    protected const int Wheat = 101, Corn = 102;

    private protected FieldFixture()
    {
        GameData.Load();
        TestMap.Load(TiledMod.GetInstance(), 40, 40);
        DisplayObjCacheMgr.Instance.Init();
        Resources.Source = static name => name.EndsWith(".png", StringComparison.Ordinal)
            ? new Sprite(new Texture(256, 200, name: name), name)
            : new SceneObject(name, active: false);
        AddContent("builtin/UI-HeadUIPanel.template");
        AddContent("ui-zhongzhi/UI-ZhongZhi.template");
        AddContent("ui-commonoper/Head-FromBuldindGetThing.template");

        Map = new SceneObject("map camera").Add<Camera>();
        (Map.IsOrthographic, Map.OrthographicSize) = (true, 5);
        BrixRoot.SceneImp = new BrixGameScene();
        BrixRoot.SceneImp.Camera.Camera = Map;
        SceneStaticData.MainCamera = Map;

        Events.PlayerInfoEvent.GetPlayerLevel = new Func<int>(() => Level);
        Hand = new SceneObject("hand").Add<FieldHand>();
        Hand.Store(Wheat, 50);
        Hand.Listen();
        Screens.ShowFrame("UI-HeadUIPanel");
        Trays = (CropOperationUI)Screens.ShowFrame("UI-ZhongZhi")!;
        UiKitUtils.InitResolution(Trays.CanvasScaler!, Trays.Transform!);
        Frames();
    }

    protected Camera Map { get; }

    protected int Level { get; set; } = 1;

    protected CropOperationUI Trays { get; }

    private protected FieldHand Hand { get; }

    public override void Dispose()
    {
        Building.ClearAllBuilding();
        Trays.Dispose();
        base.Dispose();
        FieldHand.Leave();
        Events.PlayerInfoEvent.GetPlayerLevel.Dispose();
        SceneStaticData.MainCamera = null;
        BrixRoot.SceneImp = null!;
        GC.SuppressFinalize(this);
    }

    /// <summary>Where the map's camera shows a point, in pixels.</summary>
    protected Vector2 OnScreen(Vector3 point)
    {
        var screen = Map.WorldToScreen(point);
        return new Vector2(screen.X, screen.Y);
    }

    /// <summary>The middle of a widget on the screen, in pixels.</summary>
    protected Vector2 OnScreen(string path)
    {
        var thing = SceneObject.Find("UI Root/UI-ZhongZhi/" + path) ?? throw new InvalidOperationException($"{path} is not shown");
        return OnScreen(thing.Rect!);
    }

    protected Vector2 OnScreen(RectTransform widget)
    {
        var screen = Screens.UICamera!.WorldToScreen(widget.ToWorldPoint(new Vector3(widget.Rect.Center, 0)));
        return new Vector2(screen.X, screen.Y);
    }

    /// <summary>Puts a finger down and moves it from place to place, a frame each. The finger stays down.</summary>
    protected void Drag(params Vector2[] places)
    {
        Pointers.Press(0, places[0]);
        foreach (var place in places.Skip(1))
        {
            Pointers.Move(0, place);
            Frames();
        }
    }

    /// <summary>Lets the time pass, with frames at its usual rate.</summary>
    protected void Wait(double seconds) => Frames((int)Math.Ceiling(seconds * Time.TargetFrameRate));
}
