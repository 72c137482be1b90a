using BrixGame;

namespace Plotmere;

/// <summary>The measures of the farm's grid, and the names that the map file uses.</summary>
public static class TiledConfig
{
    public const int TiledLayerCount = 1;
    public const string LayerName_fixed = "Fixed";
    public const string LayerName_fixedBuild = "FixedBuild";
    public const string LayerName_expansionLand = "ExpansionLand";
    public const string LayerName_expansionTree = "ExpansionTree";
    public const string LayerName_normal = "Normal";

    /// <summary>Trees and rocks that the player clears.</summary>
    public const string ObjectName_Tree = "TreeObject";

    /// <summary>Pieces of land that open later.</summary>
    public const string ObjectName_Area = "UnLockObject";

    /// <summary>Polygons around areas of the map.</summary>
    public const string ObjectName_Unlock = "AreaObject";

    public const string ExpansionLandString = "OpenLevel";

    /// <summary>The index of a tree is its column times this, plus its row.</summary>
    [ForScripts] public static int ShiftSymbol = 1000;

    /// <summary>The index of a piece of land is made of its column, row, width and height, each times its own factor.</summary>
    [ForScripts] public static int ShiftSymbolLandXOffset = 10000000;
    [ForScripts] public static int ShiftSymbolLandYOffset = 10000;
    [ForScripts] public static int ShiftSymbolLandWidthOffset = 100;

    /// <summary>The size of a cell in pixels.</summary>
    [ForScripts] public static int CHIP_Width = 128;
    [ForScripts] public static int CHIP_Height = 64;

    /// <summary>The size of a cell in world units.</summary>
    public static float CHIP_Width_World = 1.28f;
    public static float CHIP_Height_World = 0.64f;
    public static float CHIP_Width_WorldHalf = 0.64f;
    public static float CHIP_Height_WorldHalf = 0.32f;

    internal static void SetTileSize(int width, int height)
    {
        CHIP_Width = width;
        CHIP_Height = height;
        CHIP_Width_World = width / 100f;
        CHIP_Height_World = height / 100f;
        CHIP_Width_WorldHalf = CHIP_Width_World * 0.5f;
        CHIP_Height_WorldHalf = CHIP_Height_World * 0.5f;
    }
}
