/*
 * Fills a farm from the game's configuration tables. Place does the work for both other methods:
 * it chooses the class by function type, then sets configuration, id and cell before it calls
 * OnLoad. PlaceFirstBuildings reads the cells from the tables, while PlaceObstacles asks the grid
 * for them, so the grid needs its map by then.
 */
using BrixGame;
using Plotmere;

namespace Tests.FarmWorld;

/// <summary>Puts buildings on the farm as the game's scripts do with the server's answer.</summary>
internal static class FarmBuilder
{
    /// <summary>
    /// Counts up from 1 across all farms of the process, so no id comes twice.
    /// </summary>
    private static long lastId;

    public static Building Place(int sn, int x, int y)
    {
        var conf = ConfBuildingBasics.Get(sn)!;
        Building building = (BuildingType.BuildingFunctionEnum)conf.FunctionType switch
        {
            BuildingType.BuildingFunctionEnum.ObstacleTree => new Obstacle(),
            BuildingType.BuildingFunctionEnum.Block => new Block(conf, true),
            _ => new Building(),
        };
        building.InitConfData(conf);
        building.ObjectId = ++lastId;
        building.SetPosition(x, y);
        building.OnLoad();
        return building;
    }

    /// <summary>What every new farm has.</summary>
    public static void PlaceFirstBuildings()
    {
        foreach (var conf in ConfBuildingBasics.array)
        {
            // Coordinate is a flat row of x and y: four numbers place two buildings, an empty row
            // none, and an odd number at the end is ignored.
            for (var i = 0; i + 1 < conf.Coordinate.Length; i += 2)
                Place(conf.sn, (int)conf.Coordinate[i], (int)conf.Coordinate[i + 1]);
        }
    }

    /// <summary>Closed land lies in mist; what grows there is seen when it opens.</summary>
    public static void PlaceObstacles()
    {
        var grid = TiledMod.GetInstance();
        foreach (var piece in grid.InitObstacleLandInfo(Obstacles.Kinds(isArea: true), []))
            Place(piece.ConfData.confBuildingBasics!.sn, piece.PosX, piece.PosY);
        foreach (var tree in grid.InitObstacleTreeInfo(Obstacles.Kinds(isArea: false), []))
        {
            // Trees marked as overlapping are left out.
            if (!tree.OverLapping)
                Place(tree.ConfData.confBuildingBasics!.sn, tree.PosX, tree.PosY);
        }
    }

    private sealed class Obstacle : Building
    {
        public override string BuildTypeName() => "ObstacleTree";
    }
}
