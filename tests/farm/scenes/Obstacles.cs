/*
 * Turns the rows of ConfUnLock whose isArea matches into obstacle data, keyed by sn. Two matching
 * rows with one sn would make ToDictionary throw, and only areas carry InfoData.
 */
using BrixGame;
using Plotmere;

namespace Tests.FarmWorld;

/// <summary>What the map's obstacles are, out of the game's tables.</summary>
internal static class Obstacles
{
    public static Dictionary<int, ObstacleConfData> Kinds(bool isArea) => ConfUnLock.array.Where(row => row.isArea == isArea).ToDictionary(static row => row.sn, row => new ObstacleConfData
    {
        Width = row.width,
        Height = row.height,
        Gid = row.sn,
        InfoData = isArea ? row.DataInfo : null,
        confBuildingBasics = ConfBuildingBasics.Get(row.BuildingBasicSn),
        confUnlock = row,
    });
}
