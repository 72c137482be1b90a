/*
 * Builds the scene that the farm tests share: game data, a loaded map grid, a resource source, a
 * map camera and a UI canvas. The constructor runs before a test and Dispose after it; derived
 * tests put buildings down with Place and let time pass with the frames of the base class. Much of
 * what it sets is static, so Dispose has to undo it, or the next test would start with old
 * buildings, cameras and event handlers.
 */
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

/// <summary>An empty farm under the map's camera, with the game's own data and pictures made on the spot.</summary>
public abstract class BuildingFixture : ScreenFixture
{
    protected const int Granary = 1003, Depot = 1004, Farmhouse = 1001, Dock = 1006, Ship = 1007, Pond = 3010, LeagueHall = 9001, LeagueGate = 9002, LeagueBook = 9003;

    private long lastId;

    protected BuildingFixture()
    {
        GameData.Load();
        TestMap.Load(Grid, 40, 120);
        DisplayObjCacheMgr.Instance.Init();
        // A name ending in .png gives a sprite of 256 by 200 pixels, and other names give an
        // empty, inactive object. A test that needs a renderer on a model therefore adds a
        // template under that name.
        Resources.Source = static name => name.EndsWith(".png", StringComparison.Ordinal)
            ? new Sprite(new Texture(256, 200, name: name), name)
            : new SceneObject(name, active: false);
        Resources.Add("buildingTip", Template.Parse("""{ "SpriteRenderer": {} }""", "buildingTip"));

        Map = new SceneObject("map camera").Add<Camera>();
        (Map.IsOrthographic, Map.OrthographicSize) = (true, 5);
        Map.Transform.Position = new Vector3(20, -10, -20);
        BrixRoot.SceneImp = new BrixGameScene();
        BrixRoot.SceneImp.Camera.Camera = Map;
        SceneStaticData.MainCamera = Map;
        SceneStaticData.HeroTran = Map.Transform;

        var canvas = new SceneObject("canvas", rect: true) { Layer = LayerDef.UI };
        canvas.Add<Canvas>().Camera = Screens.UICamera;
        UiKitUtils.InitResolution(canvas.Add<CanvasScaler>(), canvas.Rect!);
        Frames(2);
    }

    protected static TiledMod Grid => TiledMod.GetInstance();

    protected Camera Map { get; }

    public override void Dispose()
    {
        // The selection is let go first, while the building it refers to still exists.
        SelectBuilding.ClearLockbuilding();
        Building.ClearAllBuilding();
        (SceneStaticData.MainCamera, SceneStaticData.HeroTran, BrixRoot.SceneImp) = (null, null, null!);
        Events.Game.MoveUniformSpeed.Dispose();
        Events.Game.StopMoveUniformSpeed.Dispose();
        Events.Game.UserClickBuilding.Dispose();
        Events.Building.BuildingDrag.Dispose();
        Events.PlayerInfoEvent.GetPlayerLevel.Dispose();
        Events.UITips.ShowTextTipsinCenter.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Puts a building on the farm.</summary>
    protected Building Place(int sn, int x, int y, bool isSelf = true)
    {
        var building = new Building(ConfBuildingBasics.Get(sn)!) { IsSelf = isSelf };
        // Identity and cell are set before OnLoad. Ids count up from 1 within a test, so two
        // placed buildings differ unless a test changes them.
        building.ObjectId = ++lastId;
        building.SetPosition(x, y);
        building.OnLoad();
        return building;
    }
}
