/*
 * Checks how TiledMod turns cells into world positions and back, and how it keeps track of who
 * occupies a cell. The first tests go from a cell to the middle of its footprint and return; the
 * later ones mark cells as taken, release them and ask again. The grid is 100 by 200 and is loaded
 * anew for each test, because marking changes it.
 */
using System.Numerics;
using System.Text;
using Plotmere;

namespace Tests.FarmWorld;

public sealed class GridTests
{
    private const int Columns = 100, Rows = 200;

    private readonly TiledMod grid = NewGrid(Columns, Rows);

    [Fact]
    public void Every_cell_and_every_footprint_returns_to_its_cell()
    {
        for (var y = 0; y < Rows; y++)
        {
            for (var x = 0; x < Columns; x++)
            {
                for (var w = 1; w <= 4; w++)
                {
                    for (var h = 1; h <= 6; h++)
                    {
                        // The result is the middle of the whole footprint, so the way back needs
                        // the same width and height to find the starting cell.
                        var middle = grid.TiledPos2WorldPos(x, y, w, h);
                        Assert.Equal(new Vector3(x, y, 0), grid.WorldPos2TiledPos(middle.X, middle.Y, w, h));
                    }
                }
            }
        }
    }

    [Fact]
    public void Every_point_of_a_diamond_belongs_to_its_cell()
    {
        var random = new Random(8);
        for (var i = 0; i < 20_000; i++)
        {
            var (x, y) = (random.Next(Columns), random.Next(Rows));
            var middle = grid.TiledPos2WorldPos(x, y, 1, 1);
            // u and v run along the two edges of the diamond and stay within 0.49 of its middle,
            // just short of the border at 0.5 where the neighbour begins.
            var (u, v) = (random.NextSingle() * 0.98f - 0.49f, random.NextSingle() * 0.98f - 0.49f);
            // 0.64 and 0.32 are half the width and half the height of a cell in world units.
            var cell = grid.WorldPos2TiledPos(middle.X + (u + v) * 0.64f, middle.Y + (u - v) * 0.32f);
            Assert.Equal(new Vector3(x, y, 0), cell);
        }
    }

    [Fact]
    public void The_cells_of_a_building_are_those_that_its_picture_covers()
    {
        var cells = grid.GetBuildingPosData(5, 4, 2, 3);
        Assert.Equal(6, cells.Distinct().Count());
        // The two methods may list the cells in different orders, so both lists are sorted first.
        Assert.Equal(cells.Order(ByPlace), grid.GetBuildingPosDataByRow(5, 4, 2, 3).Order(ByPlace));

        // The average of the single cells' middles must be the middle that the grid gives for the
        // whole building.
        var middle = cells.Aggregate(Vector3.Zero, (sum, cell) => sum + grid.TiledPos2WorldPos(cell.X, cell.Y, 1, 1)) / cells.Length;
        Assert.True(Vector3.Distance(middle, grid.TiledPos2WorldPos(5, 4, 2, 3)) < 0.001f);
    }

    [Fact]
    public void A_building_needs_free_cells_of_the_map()
    {
        // 23 means 2 wide and 3 high; 77 is the parameter that a click on the building returns
        // below.
        grid.SetBuilding2NormalData(10, 20, 23, 77, (int)LayerGidType.Building);

        Assert.False(grid.PosCanBuild(10.9f, 20, 11));
        // The corner cell itself may be free, but a footprint of 4 by 4 from here runs into the
        // building.
        Assert.False(grid.PosCanBuild(9, 20, 44));
        Assert.True(grid.PosCanBuild(10, 16, 11));
        // Columns count from 0 to 99, so 100 is the first one outside.
        Assert.False(grid.ClickTerrain(Columns, 0, out var outside));
        Assert.Null(outside);

        var place = grid.TiledPos2WorldPos(10, 20, 1, 1);
        Assert.Equal(77, grid.UserClickTerrain(place.X, place.Y)!.Parameter);

        grid.RevertBuilding2NormalData(10, 20, 23);
        Assert.True(grid.PosCanBuild(9, 20, 44));
    }

    [Fact]
    public void Whoever_stays_on_a_cell_stays_known()
    {
        const int tree = (int)LayerGidType.UnLockThing, land = (int)LayerGidType.UnLockArea, weeds = (int)LayerGidType.UnLockWeeds;
        var tile = grid.normalLayer!.Tiles[0];

        // The answer tells whether the cell was already taken: false for the first occupant, true
        // for the next two.
        Assert.False(grid.ChgNormalDataOR(0, 0, tree, 1));
        Assert.True(grid.ChgNormalDataOR(0, 0, land, 2));
        Assert.True(grid.ChgNormalDataOR(0, 0, weeds, 3));
        Assert.Equal(1, tile.Parameter);

        // Taking away the weeds leaves the tree's parameter in place; once the tree goes, the
        // land's 2 answers, and an empty cell has Gid 0.
        grid.ChgNormalDataXOR(0, 0, weeds);
        Assert.Equal(1, tile.Parameter);
        grid.ChgNormalDataXOR(0, 0, tree);
        Assert.Equal(2, tile.Parameter);
        grid.ChgNormalDataXOR(0, 0, land);
        Assert.Equal(0, tile.Gid);

        // Nothing is left that would answer for a later occupant.
        grid.ChgNormalDataOR(0, 0, land, 4);
        grid.ChgNormalDataOR(0, 0, tree, 5);
        grid.ChgNormalDataXOR(0, 0, tree);
        Assert.Equal(4, tile.Parameter);
    }

    private static TiledMod NewGrid(int columns, int rows)
    {
        var map = new TiledMod();
        TestMap.Load(map, columns, rows);
        return map;
    }

    /// <summary>
    /// Orders by X and then by Y, so that lists of the same cells compare equal.
    /// </summary>
    private static readonly Comparer<Point> ByPlace = Comparer<Point>.Create((a, b) => (a.X, a.Y).CompareTo((b.X, b.Y)));
}
