/*
 * Turns gestures into calls on buildings and into movements of the camera it sits on. Watch
 * prepares the canvas, the input and the picking camera, then adds the behaviour and lets it
 * subscribe. A drag carries the lifted building while SelectBuilding.IsLongTaping is set and moves
 * the view otherwise; OnUpdate goes on moving the view for as long as scroll is not zero.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.FarmWorld;

/// <summary>Lets a finger move the view, tap buildings and drag them about, as the game's scripts do.</summary>
internal sealed class FarmFinger : Behaviour
{
    private const float ScrollSpeed = 6;

    private Vector2 scroll;

    public static void Watch(Camera camera)
    {
        var canvas = new SceneObject("UI", rect: true) { Layer = LayerDef.UI };
        canvas.Add<Canvas>();
        UiKitUtils.InitResolution(canvas.Add<CanvasScaler>(), canvas.Rect!);

        new InputMod().Start();
        InputManager.Inst.SetPickCamera(camera);
        camera.SceneObject.Add<FarmFinger>().Listen();
    }

    protected internal override void OnUpdate()
    {
        var step = scroll * ScrollSpeed * Time.Delta;
        if (step == Vector2.Zero)
            return;

        Transform.Position += new Vector3(step.X, -step.Y, 0);
        // LongTapDrag takes the way negated, so this moves a lifted building along with the view
        // and keeps it under the finger.
        SelectBuilding.LongTapDrag(new Vector3(-step.X, step.Y, 0));
    }

    private void Listen()
    {
        var fingers = InputManager.Inst;
        fingers.OnShortTap += static gesture => SelectBuilding.SetTouchDownClickBuilding(BuildingUnder(gesture));
        fingers.OnSimpleTap += static gesture =>
        {
            SelectBuilding.LockSelectBuilding(BuildingUnder(gesture));
            BuildingUnder(gesture)?.ClickBuilding();
        };
        fingers.OnLongTapStart += static gesture => BuildingUnder(gesture)?.LongTapBuilding();
        fingers.OnDrag += gesture =>
        {
            // The finger's way comes in pixels and has to become world units before it moves
            // anything.
            var way = new Vector3(gesture.DeltaPosition / UnitsToPixels, 0);
            if (SelectBuilding.IsLongTaping)
                SelectBuilding.LongTapDrag(-way);
            else
                Transform.Position -= way;
        };
        fingers.OnTouchUp += static _ =>
        {
            SelectBuilding.ClearTouchDownClickBuilding(null);
            SelectBuilding.OnLongTapDragEnd();
        };

        BrixGame.Events.Game.MoveUniformSpeed += way => scroll = way;
        BrixGame.Events.Game.StopMoveUniformSpeed += () => scroll = Vector2.Zero;
        BrixGame.Events.Building.BuildingDrag += static (id, x, y) => Building.FromIdGetBuilding(id)!.SetPosition(x, y);
    }

    /// <summary>
    /// OrthographicSize is half the height of the view: at size 5, a screen 1000 pixels high gives
    /// 100 pixels per unit.
    /// </summary>
    private float UnitsToPixels => Screen.Size.Y / (2 * Get<Camera>()!.OrthographicSize);

    private static Building? BuildingUnder(TouchGesture gesture) => Building.GetBuildingByObject(gesture.PickedObject);
}
