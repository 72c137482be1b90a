using Utils;

namespace BrixGame.Events;

/// <summary>Buildings being made, dragged, turned, recycled and cleared, and their red points.</summary>
[ForScripts]
public static class Building
{
    public static SafeAction initAllBuildings;
    public static SafeAction<int, int, int> BuildingCreate;

    /// <summary>A placed building was dragged to a valid spot. Arguments: object id, tile x, tile y.</summary>
    public static SafeAction<long, int, int> BuildingDrag;

    public static SafeAction<int> BuildingRotate;
    public static SafeAction<int> BuildingRecycle;
    public static SafeFunc<object?> GetBuildingList;
    public static SafeFunc<bool> GetIsShowRedPoint;

    /// <summary>Argument: 1 when a red point appears, -1 when the player dismisses one.</summary>
    public static SafeAction<int> MakeRedPointChg;

    public static SafeAction ClearAllBuilding;

    /// <summary>Obstacle trees come here instead of joining the other buildings.</summary>
    public static SafeAction<BrixGame.Building> ObstacleTreeAddBuid;
}
