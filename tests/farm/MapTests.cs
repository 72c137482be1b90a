/*
 * Checks the reading of map files and the game's own map against its tables. Read wraps a fragment
 * in a map of 3 by 2 cells and parses it, and Data writes the cells in one of several encodings,
 * so the same numbers can be compared across them. The larger tests load a map into TiledMod and
 * ask it about land, trees, buildings and areas. One more listens to the static error event of the
 * map library.
 */
using System.IO.Compression;
using System.Text;
using BrixGame;
using Builder;
using Plotmere;
using Tests.Tables;

namespace Tests.FarmWorld;

public sealed class MapTests
{
    /// <summary>
    /// Six numbers fill the 3 by 2 cells. The third has its top bit set, which makes it negative as
    /// an int; the test casts Gid back to uint for that reason.
    /// </summary>
    private static readonly uint[] gids = [0, 1, 0x80000002, 7, 0, 9];

    [Theory]
    [InlineData("csv")]
    [InlineData("xml")]
    [InlineData("base64")]
    [InlineData("zlib")]
    [InlineData("gzip")]
    public void All_ways_to_write_the_cells_mean_the_same(string way)
    {
        var layer = Read(Data(way, gids)).Layers["Normal"];
        Assert.Equal(gids, layer.Tiles.Select(static tile => (uint)tile.Gid));
    }

    /// <summary>
    /// One cell is missing here. Plain base64 therefore ends too early, while lzma is refused as an
    /// unknown compression.
    /// </summary>
    [Theory]
    [InlineData("base64", typeof(EndOfStreamException))]
    [InlineData("lzma", typeof(FormatException))]
    public void Cells_that_cannot_be_read_are_refused(string way, Type error) => Assert.Throws(error, () => Read(Data(way, gids[..5])));

    [Fact]
    public void Objects_are_read_as_the_editor_writes_them()
    {
        var map = Read(Data("csv", gids) + """
            <objectgroup name="AreaObject" color="#a0b0c0">
              <object x="31.9" y="-0.5" type="2"><polygon points="0,0 10.5,20 -3,4"/></object>
              <object x="1" y="2" type="two" gid="4"/>
            </objectgroup>
            """);
        var group = map.ObjectGroups["AreaObject"];
        var area = group.Objects[0];
        // Positions of objects lose their fraction towards zero, so 31.9 is 31 and -0.5 is 0,
        // while polygon points keep theirs.
        Assert.Equal((31, 0, 2, 10.5f), (area.X, area.Y, area.Type, area.Points[1].X));
        // A type that is not a number reads as 0.
        Assert.Equal((0, 4), (group.Objects[1].Type, group.Objects[1].Gid));
        Assert.Equal((160, 176, 192), (group.Color.R, group.Color.G, group.Color.B));
    }

    [Fact]
    public void Everything_has_its_place_on_the_games_own_map()
    {
        GameData.Load();
        var grid = new TiledMod();
        grid.LoadMapByInfo(File.ReadAllText(Path.Combine(BuildOptions.FindContent(), "scn_info_map", "Map.txt")));

        // Land and trees go onto the grid before the buildings, so the check below also shows that
        // no building starts on closed land or on a tree.
        var land = grid.InitObstacleLandInfo(Obstacles.Kinds(isArea: true), []);
        Assert.Equal(ConfUnLockCoe.array.Count, land.Count);
        // Pieces of land lie side by side: none covers a cell of another.
        Assert.DoesNotContain(land, grid.GetObstacleValid);

        var trees = grid.InitObstacleTreeInfo(Obstacles.Kinds(isArea: false), []);
        Assert.NotEmpty(trees.FindAll(static tree => tree.OverLapping));
        foreach (var conf in ConfBuildingBasics.array.Where(static conf => conf.FunctionType != (int)BuildingType.BuildingFunctionEnum.Marina))
        {
            // Coordinate is a flat list of X and Y in turn. The condition needs both numbers of a
            // pair, so an empty list places nothing.
            for (var i = 0; i + 1 < conf.Coordinate.Length; i += 2)
            {
                var (x, y) = ((int)conf.Coordinate[i], (int)conf.Coordinate[i + 1]);
                Assert.True(grid.PosCanBuild(x, y, conf.Width * 10 + conf.Heigh), $"no room for {conf.Name} at {x}, {y}");
                // Marking the place makes later buildings fail the check above if they would
                // overlap this one.
                grid.SetBuilding2NormalData(x, y, conf.Width * 10 + conf.Heigh, conf.sn, (int)LayerGidType.Building);
            }
        }

        // Land that opens can be built on, once its trees are cleared.
        foreach (var piece in land)
            grid.ClearObstacleInfo(piece);
        // Trees can stand on the pieces of land, so both must be cleared before 4 by 4 cells are
        // free on each piece.
        foreach (var tree in trees)
            grid.ClearObstacleInfo(tree);
        Assert.All(land, piece => Assert.True(grid.PosCanBuild(piece.PosX, piece.PosY, 44)));
    }

    [Fact]
    public void What_can_be_turned_round_covers_the_same_cells_afterwards()
    {
        GameData.Load();
        // Turning swaps width and height; only with equal sides does the footprint stay the same.
        Assert.All(ConfBuildingBasics.array.Where(static conf => conf.Rotate), static conf => Assert.Equal(conf.Width, conf.Heigh));
    }

    [Fact]
    public void What_the_map_reports_goes_to_whoever_listens()
    {
        List<string> heard = [];
        Action<string, object[]> listener = (text, _) => heard.Add(text);
        // With no listener this must neither throw nor be kept for the listener that comes later.
        Tiled.Utils.Logger.Error("unheard");

        Tiled.Utils.D.OnLogError += listener;
        Tiled.Utils.Logger.Fatal("no layer");
        Tiled.Utils.Logger.Warn("only odd");
        Tiled.Utils.Logger.Error(new InvalidDataException("no tiles"));
        // The event is static, so a listener left behind would also hear what other tests report.
        Tiled.Utils.D.OnLogError -= listener;

        Assert.Equal(["no layer", "no tiles"], heard);
    }

    [Fact]
    public void The_areas_of_a_map_are_its_last_polygons_of_two_types_and_outlast_a_map_without_any()
    {
        var grid = new TiledMod();
        // Points are relative to their object: 100 + 10.5 and 200 + 20 give (110.5, 220). The
        // second polygon of type 2 replaces the first, and type 4 is passed over.
        grid.LoadMapByInfo($"""
            <map width="3" height="2" tilewidth="128" tileheight="64">
              {Data("csv", gids)}
              <objectgroup name="AreaObject">
                <object x="0" y="0" type="2"><polygon points="9,9"/></object>
                <object x="100" y="200" type="2"><polygon points="0,0 10.5,20 -3,4"/></object>
                <object x="5" y="6" type="3"><polygon points="1,1 2,2"/></object>
                <object x="0" y="0" type="4"><polygon points="8,8"/></object>
              </objectgroup>
            </map>
            """);
        // The same grid now loads a map without areas; those of the first map must still be there.
        TestMap.Load(grid, 2, 2);

        Assert.Equal([new(100, 200), new(110.5f, 220), new(97, 204)], grid.Area2Inof!);
        Assert.Equal([new(6, 7), new(7, 8)], grid.Area3Inof!);
    }

    private static TmxMap Read(string content) => new(new MemoryStream(Encoding.UTF8.GetBytes($"""<map width="3" height="2" tilewidth="128" tileheight="64">{content}</map>""")));

    private static string Data(string way, uint[] cells)
    {
        var bytes = cells.SelectMany(BitConverter.GetBytes).ToArray();
        // A way that is not listed is written as the name of the compression over unpacked bytes,
        // which is how lzma gets into the file.
        var data = way switch
        {
            "csv" => $"""<data encoding="csv">{string.Join(",\n", cells)}</data>""",
            "xml" => $"<data>{string.Concat(cells.Select(static gid => $"<tile gid=\"{gid}\"/>"))}</data>",
            "base64" => $"""<data encoding="base64">{Convert.ToBase64String(bytes)}</data>""",
            "zlib" => Packed(static stream => new ZLibStream(stream, CompressionMode.Compress)),
            "gzip" => Packed(static stream => new GZipStream(stream, CompressionMode.Compress)),
            _ => $"""<data encoding="base64" compression="{way}">{Convert.ToBase64String(bytes)}</data>""",
        };
        return $"""<layer name="Normal">{data}</layer>""";

        string Packed(Func<Stream, Stream> pack)
        {
            var packed = new MemoryStream();
            // The packing stream writes its last bytes when it is disposed, so the block must end
            // before ToArray is called. ToArray still works on the memory stream that is closed
            // along with it.
            using (var stream = pack(packed))
                stream.Write(bytes);
            return $"""<data encoding="base64" compression="{way}">{Convert.ToBase64String(packed.ToArray())}</data>""";
        }
    }
}
