/*
 * Static hooks for dragging a new building into place, much like those of AnimalOper: actions
 * report movement and the end of the drag, functions answer queries about state.
 */
using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Placing a new building.</summary>
[ForScripts]
public static class BuildingOper
{
    public static SafeAction<Vector3, bool> CrateBuildingDragMove;
    public static SafeAction<object?> PreloadBuildRes;
    public static SafeAction CrateBuildingDragEnd;
    public static SafeFunc<bool> GetIsActive;
    public static SafeAction<Vector3> BuildingInBorderMove;
    public static SafeFunc<int> GetVisitType;
}
