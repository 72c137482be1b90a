using System.Numerics;

namespace Plotmere;

/// <content>Trees that the player clears, and land that opens later.</content>
public sealed partial class TiledMod
{
    private const int ObjectRaster = 50;

    /// <summary>The kinds of obstacles that the map holds, by their tile.</summary>
    public Dictionary<int, ObstacleConfData> ObstacleConfDic = [];

    /// <summary>Lays the map's trees and rocks on the grid.</summary>
    /// <param name="confDic">Their kinds, by tile.</param>
    /// <param name="removed">The indices of those that are gone.</param>
    public List<ObstacleItem> InitObstacleTreeInfo(Dictionary<int, ObstacleConfData> confDic, List<int> removed)
    {
        var trees = Find(TiledConfig.ObjectName_Tree, confDic, removed, kind: 0);
        for (var i = 0; i < trees.Count; i++)
        {
            var tree = trees[i];
            foreach (var cell in CoveredCells(tree))
                tree.OverLapping |= ChgNormalDataOR(cell.X, cell.Y, (int)LayerGidType.UnLockThing, tree.Index);
            trees[i] = tree;
        }

        return trees;
    }

    /// <summary>Lays the map's closed land on the grid.</summary>
    /// <param name="confDic">The kinds of pieces, by tile.</param>
    /// <param name="removed">The indices of those that are open.</param>
    public List<ObstacleItem> InitObstacleLandInfo(Dictionary<int, ObstacleConfData> confDic, List<int> removed)
    {
        var pieces = Find(TiledConfig.ObjectName_Area, confDic, removed, kind: 1);
        foreach (var piece in pieces)
        {
            foreach (var cell in CoveredCells(piece))
                ChgNormalDataOR(cell.X, cell.Y, (int)LayerGidType.UnLockArea, piece.Index);
        }

        return pieces;
    }

    /// <summary>Takes a cleared obstacle off the grid.</summary>
    public void ClearObstacleInfo(ObstacleItem item)
    {
        var flag = item.ConfData.InfoData is null ? LayerGidType.UnLockThing : LayerGidType.UnLockArea;
        foreach (var cell in CoveredCells(item))
            ChgNormalDataXOR(cell.X, cell.Y, (int)flag);
    }

    /// <summary>Whether something else stands on the obstacle's ground, too.</summary>
    public bool GetObstacleValid(ObstacleItem item)
    {
        foreach (var cell in CoveredCells(item))
        {
            if (GetNormalData(cell.X, cell.Y))
                return true;
        }

        return false;
    }

    /// <summary>What covers a cell, or -1 when nothing does.</summary>
    public int CheckPositionIsUnLockArea(int x, int y)
    {
        var tile = Tiles[ToIndex(x, y)];
        var isFree = tile.Gid == 0 || (tile.Gid == 1 && tile.Parameter <= TiledConfig.ShiftSymbolLandXOffset);
        return isFree ? -1 : tile.Gid;
    }

    private List<ObstacleItem> Find(string groupName, Dictionary<int, ObstacleConfData> confDic, List<int> removed, int kind)
    {
        ObstacleConfDic = confDic;

        // Of two obstacles in one place, the later one counts and takes the earlier one's turn.
        var found = new OrderedDictionary<int, ObstacleItem>();
        foreach (var group in Map.ObjectGroups)
        {
            if (group.Name != groupName)
                continue;

            foreach (var thing in group.Objects)
            {
                if (!confDic.TryGetValue(thing.Gid, out var conf))
                    continue;
                if (kind == 1 && conf.InfoData is null)
                    throw new InvalidDataException($"land of kind {thing.Gid} has no shape");

                var offset = kind == 1 ? new Vector2(conf.confUnlock!.XOffset, conf.confUnlock.YOffset) : TreeOffset(thing);
                var cell = PlaceOf(thing, offset);
                var item = new ObstacleItem
                {
                    PosX = (int)cell.X,
                    PosY = (int)cell.Y,
                    Gid = thing.Gid,
                    ConfData = conf,
                    CutType = kind == 1 ? thing.Type : 0,
                };
                item.Init(kind);
                found[item.Index] = item;
            }
        }

        foreach (var index in removed)
            found.Remove(index);
        return [.. found.Values];
    }

    /// <summary>The left corner cell of a thing whose picture the map holds by its lower left corner.</summary>
    /// <param name="offset">From the picture's upper left corner to the middle of that cell, in cells.</param>
    private Vector3 PlaceOf(TmxObject thing, Vector2 offset)
    {
        var x = Snap(thing.X) + (int)(TiledConfig.CHIP_Width * offset.X);
        var y = Snap(thing.Y) - Map.Tilesets[thing.Gid].TileHeight + (int)(TiledConfig.CHIP_Height * offset.Y);
        return WorldPos2TiledPos(x / PixelsPerUnit, -y / PixelsPerUnit);
    }

    private Vector2 TreeOffset(TmxObject tree) => new(0.5f, (float)Map.Tilesets[tree.Gid].TileHeight / TiledConfig.CHIP_Height * 0.5f);

    /// <summary>Things were placed by hand; the nearest point of a coarse raster is meant.</summary>
    private static int Snap(int pixels) => (pixels + ObjectRaster / 2) / ObjectRaster * ObjectRaster;

    private IEnumerable<Point> CoveredCells(ObstacleItem item)
    {
        var (w, h, covered) = (item.ConfData.Width, item.ConfData.Height, item.ConfData.InfoData);
        return covered is null
            ? GetBuildingPosData(item.PosX, item.PosY, w, h)
            : GetBuildingPosDataByRow(item.PosX, item.PosY, w, h).Where((_, i) => covered[i] != 0);
    }
}
