using System.Numerics;
using msg;

namespace BrixGame;

/// <summary>What a finger on the farm means: a tap for a building, a long press that lifts it, a drag, or a push of the view.</summary>
public sealed class FarmHand(FarmView view) : BrixModule
{
    private bool hasDragged;

    /// <summary>The place of the farm that was tapped last.</summary>
    public static Vector3 Tapped { get; private set; }

    /// <summary>Whether a building of the farm is lifted. One that comes out of the list is led by the list.</summary>
    public static bool HasLifted => SelectBuilding.IsLongTaping && !Placing.IsHolding;

    public override void Start()
    {
        // Whatever the player does next, a building that waits for its buttons is put down first.
        Events.Game.ClearOperationUI += Drop;
        Server.On<SCBuildingRecycle>(KeepIfRefused);
        Events.Scene.OnTouchDown += _ => view.Hold();
        Events.Scene.OnShortTap += Rest;
        Events.Scene.OnPinchInScene += Pinch;
        Events.Scene.OnPinchOutScene += Pinch;
        Events.Scene.OnClickInScene += Tap;
        Events.Scene.OnLongTapStart += Lift;
        Events.Scene.OnDragStart += Begin;
        Events.Scene.OnDrag += Drag;
        Events.Scene.OnTouchUp += Release;
    }

    private static Building? Under(TouchGesture gesture)
    {
        // Whoever touches an animal means its pen.
        var building = Pen.Of(gesture.PickedObject, out _) ?? Building.GetBuildingByObject(gesture.PickedObject);
        // Plots lie close together: the one in whose earth the finger is counts, not the one whose picture reaches there.
        if (building is Block)
            return Building.blockListSet.Find(plot => plot.CheckDragOper(gesture.ClickPoint, gesture.ClickPoint)) ?? building;

        // So it is with land: the box of a piece reaches over its neighbours and over open ground.
        if (building is Obstacle { IsLand: true } land)
            return land.Wilderness.LandUnder(gesture.ClickPoint);

        // A new one that the server has not confirmed yet is only a picture.
        return building is { ObjectId: 0 } or { IsEnabledCollision: false } ? null : building;
    }

    /// <summary>The finger stays for longer than a tap.</summary>
    private static void Rest(TouchGesture gesture) => SelectBuilding.SetTouchDownClickBuilding(Under(gesture));

    /// <summary>Two fingers have something else in mind, as has one that moves.</summary>
    private static void Pinch(TouchGesture gesture)
    {
        SelectBuilding.ClearTouchDownClickBuilding(null);
        Drop();
    }

    private static void Tap(TouchGesture gesture)
    {
        var building = Under(gesture);
        Tapped = gesture.ClickPoint;
        // What the last tap has opened makes room for what this one wants.
        Events.Game.ClearOperationUI.SafeInvoke();
        SelectBuilding.LockSelectBuilding(building);
        building?.ClickBuilding();
        _ = Pen.Of(gesture.PickedObject, out var animal);
        animal?.Enjoy();
    }

    private void Lift(TouchGesture gesture)
    {
        hasDragged = false;
        Events.Game.ClearOperationUI.SafeInvoke();
        Under(gesture)?.LongTapBuilding();
    }

    private void Begin(TouchGesture gesture)
    {
        SelectBuilding.ClearTouchDownClickBuilding(null);
        // A push of the ground is meant for the view, and a building that waits for its buttons would stay behind.
        if (!SelectBuilding.IsLockBuilding(Under(gesture)))
            Drop();
        if (!SelectBuilding.IsLongTaping)
            Events.Game.UserDragScene.SafeInvoke();
        Drag(gesture);
    }

    private void Drag(TouchGesture gesture)
    {
        hasDragged = true;
        if (HasLifted)
            SelectBuilding.LongTapDrag(-FarmView.OnFarm(gesture.DeltaPosition));
        else
            view.Push(gesture.DeltaPosition);
    }

    private void Release(TouchGesture gesture)
    {
        SelectBuilding.ClearTouchDownClickBuilding(null);
        if (gesture.IsCanceled && hasDragged && HasLifted)
            SelectBuilding.TakeBack();
        // Lifted and not moved: it waits for one of its two buttons.
        if (hasDragged || !FrameMgr.Instance.IsVisible("UI-zhuangshi"))
            Drop();
    }

    private static void KeepIfRefused(SCBuildingRecycle answer)
    {
        if (!answer.Result && SelectBuilding.IsLockBuilding(Building.FromIdGetBuilding(answer.Id)))
            Drop();
    }

    private static void Drop()
    {
        if (HasLifted)
            SelectBuilding.OnLongTapDragEnd();
    }
}
