using System.Numerics;
using msg;
using Utils;

namespace BrixGame;

/// <summary>A new building on its way from the list to its place: it follows the finger, and stands there once the server agrees.</summary>
public sealed class Placing : BrixModule
{
    /// <summary>Let go on the farm; the server has not answered yet.</summary>
    private static readonly Queue<Building> waiting = [];

    private static Building? held;
    private static bool isStored;
    private static Vector2 finger;

    public static bool IsHolding => held is not null;

    public override void Start()
    {
        Server.On<SCBuildingCreate>(static _ => Take()?.Dispose());
        Events.Building.ClearAllBuilding += static () =>
        {
            Drop();
            while (Take() is { } building)
                building.Dispose();
        };
    }

    // The farm may move under a finger that rests at the edge of the screen.
    public override void Update() => held?.UIScreenDrag(finger);

    /// <summary>Takes a building out of the list.</summary>
    /// <param name="fromStorage">The player has one that he put away.</param>
    public static void PickUp(ConfBuildingBasics conf, bool fromStorage, Vector2 pixels)
    {
        Drop();
        SelectBuilding.ClearLockbuilding();
        isStored = fromStorage;
        held = conf.FunctionType == (int)BuildingType.BuildingFunctionEnum.Block ? new Block(conf, true) : new Building(conf);
        held.LongTapBuildingSetData();
        held.OnLoad();
        Move(pixels);
        held.CheckBuildState();
    }

    public static void Move(Vector2 pixels)
    {
        finger = pixels;
        held?.UIScreenDrag(pixels);
    }

    /// <summary>Lets go of it. Answers whether it may stand there.</summary>
    public static bool Release()
    {
        Events.Game.StopMoveUniformSpeed.SafeInvoke();
        if (held is not { Conf: { } conf } building)
            return false;

        if (!building.CheckBuildValidity())
        {
            Tips.Say("weizhibuhefa");
            GameSoundMod.AddSound("scene_sound_fail.wav");
            Drop();
            return false;
        }

        var place = Plotmere.TiledMod.GetInstance().WorldPos2TiledPos(building.Position.X, building.Position.Y, conf.Width, conf.Heigh);
        Server.Send(new CSBuildingCreate { Sn = conf.sn, Pos = new DVector2 { X = (int)place.X, Y = (int)place.Y }, IsRecycle = isStored });
        SelectBuilding.ClearLockbuilding();
        waiting.Enqueue(building);
        held = null;
        return true;
    }

    /// <summary>Puts what is held back into the list.</summary>
    public static void Drop()
    {
        held?.Dispose();
        held = null;
    }

    private static Building? Take() => waiting.TryDequeue(out var building) ? building : null;
}
