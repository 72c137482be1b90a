using BrixGame;

namespace Plotmere;

/// <summary>A tree that stands on the farm, or a piece of land that is still closed.</summary>
[ForScripts]
public struct ObstacleItem
{
    /// <summary>Tells it from all others; the game server knows it by this number, too.</summary>
    public int Index;
    public int PosX;
    public int PosY;
    public int Gid;
    public ObstacleConfData ConfData;

    /// <summary>A tree that stands where something else was already.</summary>
    public bool OverLapping;

    /// <summary>A piece of land's type on the map.</summary>
    public int CutType;

    /// <summary>Makes the index from place and size.</summary>
    /// <param name="kind">1 for land, anything else for a tree.</param>
    public void Init(int kind) => Index = kind == 1
        ? PosX * TiledConfig.ShiftSymbolLandXOffset + PosY * TiledConfig.ShiftSymbolLandYOffset + ConfData.Width * TiledConfig.ShiftSymbolLandWidthOffset + ConfData.Height
        : PosX * TiledConfig.ShiftSymbol + PosY;
}
