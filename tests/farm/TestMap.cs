/*
 * Loads a map made in memory into a grid: one layer of columns times rows zeros on tiles of 128 by
 * 64, so that each cell starts out empty.
 */
using Plotmere;

namespace Tests.FarmWorld;

/// <summary>Meadows without anything on them.</summary>
internal static class TestMap
{
    public static void Load(TiledMod grid, int columns, int rows)
    {
        var cells = string.Join(',', Enumerable.Repeat(0, columns * rows));
        grid.LoadMapByInfo($"""
            <map version="1.0" width="{columns}" height="{rows}" tilewidth="128" tileheight="64">
              <layer name="Normal"><data encoding="csv">{cells}</data></layer>
            </map>
            """);
    }
}
