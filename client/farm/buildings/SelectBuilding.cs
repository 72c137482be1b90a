using System.Numerics;
using Plotmere;
using Stage;

namespace BrixGame;

/// <summary>Which building the player has selected, drags, or has a finger on.</summary>
[ForScripts]
public static class SelectBuilding
{
    private static Building? _selectBuilding;
    private static Building? _touchselectBuilding;

    /// <summary>Whether the selected building is being dragged.</summary>
    public static bool IsLongTaping;

    public static bool IsLockBuilding(Building? building) => building is not null && building == _selectBuilding;

    /// <summary>Selects a building, or none.</summary>
    public static void LockSelectBuilding(Building? building)
    {
        if (building == _selectBuilding)
            return;

        ClearLongClickBuilding();
        _selectBuilding?.ClearSelectEffect();
        Events.Game.UserClickBuilding.SafeInvoke(building!);
        _selectBuilding = building;
        building?.AddSelectEffect();
    }

    public static void ClearLockbuilding()
    {
        if (_selectBuilding is null)
            return;

        ClearLongClickBuilding();
        _selectBuilding?.ClearSelectEffect();
        _selectBuilding = null;
    }

    /// <summary>The building is being dragged from now on.</summary>
    public static void LongClickBuilding(Building building) => (IsLongTaping, _selectBuilding) = (true, building);

    /// <summary>Drops the building that is dragged.</summary>
    public static void ClearLongClickBuilding()
    {
        if (!IsLongTaping)
            return;

        IsLongTaping = false;
        HideButtons();
        _selectBuilding?.OnLongTapDragEnd();
    }

    public static void LongTapDrag(Vector3 offset) => _selectBuilding?.OnLongTapDrag(offset);

    /// <summary>Brings the building that is dragged back to where it was lifted.</summary>
    public static void TakeBack()
    {
        _selectBuilding?.LongTapBuildingStart();
        LongTapDrag(Vector3.Zero);
    }

    public static void OnLongTapDragEnd() => ClearLongClickBuilding();

    public static bool CheckDragSceneObjectIsSelect(SceneObject? obj) => obj is not null && _selectBuilding is not null && obj == _selectBuilding.DisplayObj;

    /// <param name="pos">A cell of the map.</param>
    public static bool CheckDragSceneObjectIsSelect(Vector3 pos) =>
        _selectBuilding?.CheckTiledPosIsInBuild(new Point((int)pos.X, (int)pos.Y)) == true;

    /// <summary>A finger rests on the building.</summary>
    public static void SetTouchDownClickBuilding(Building? building)
    {
        _touchselectBuilding?.OnTouchDowninterrupt();
        _touchselectBuilding = building;
        building?.OnTouchDown();
    }

    /// <summary>The finger is on another building now, or on none.</summary>
    public static void ClearTouchDownClickBuilding(Building? building)
    {
        if (building is not null && building == _touchselectBuilding)
            return;

        _touchselectBuilding?.OnTouchDowninterrupt();
        _touchselectBuilding = null;
    }

    /// <summary>The building leaves the farm.</summary>
    internal static void Forget(Building building)
    {
        if (building == _touchselectBuilding)
            ClearTouchDownClickBuilding(null);

        if (building != _selectBuilding)
            return;

        if (IsLongTaping)
        {
            Events.Game.StopMoveUniformSpeed.SafeInvoke();
            HideButtons();
        }

        (_selectBuilding, IsLongTaping) = (null, false);
    }

    /// <summary>The two buttons over the lifted building go with it, also while they are still loading.</summary>
    private static void HideButtons() => Functions.UI.HideUI("UI-zhuangshi");
}
