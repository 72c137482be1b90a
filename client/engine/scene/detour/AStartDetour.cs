/*
 * Answers questions about paths, rays, heights and obstacles on tiled levels. Scene positions are
 * turned into points on a flat map, looked up or searched there by cell, and turned back with the
 * height of the cell they fall in. Load builds the map and the finder that the queries use, so it
 * has to come first. Obstacles change the same map that later searches read.
 */
using System.Numerics;
using BrixEngine.Grid;
using Stage;

namespace BrixEngine.Implement;

/// <summary>The back end of levels that are made of tiles. It searches on a map whose y runs against the scene's z.</summary>
public sealed class AStartDetour : DetourBase
{
    public const float TILE_SIZE = 30;
    public const int ROL_COUNT = 5;
    public const int COL_COUNT = 5;
    public const int FIX_THRESHOLD = 5;

    /// <summary>
    /// This is 30 * 5 = 150. BrixSceneRandomTile places the ground with the same constants, so a
    /// change to them moves the ground and the map together.
    /// </summary>
    private const float MapSize = TILE_SIZE * ROL_COUNT;

    /// <summary>How many obstacles cover each cell.</summary>
    private readonly Dictionary<Point, int> covers = [];
    private AStarDataMgr m_aStarMapDataMgr = null!;
    private AStarMultiTileMap astarMap = null!;
    private PathFinder pathFinder = null!;

    private float CellSize => astarMap.getCellSize();

    /// <summary>From the scene to the map; the height comes last.</summary>
    public static Vector3 EngineToAStarDetour(Vector3 pos) => new(pos.X, MapSize - pos.Z, pos.Y);

    public static void EngineToAStarDetour(ref Vector3 pos) => pos = EngineToAStarDetour(pos);

    /// <summary>
    /// Undoes EngineToAStarDetour: the map's (40, 120, 7) becomes (40, 7, 30) in the scene, since
    /// 150 - 120 = 30.
    /// </summary>
    public static Vector3 AStarDetourToEngine(Vector3 pos) => new(pos.X, pos.Z, MapSize - pos.Y);

    public static void AStarDetourToEngine(ref Vector3 pos) => pos = AStarDetourToEngine(pos);

    /// <param name="data">A list of <see cref="AStarTile"/>.</param>
    public override void Load(object data)
    {
        m_aStarMapDataMgr = new AStarDataMgr();
        foreach (var tile in (List<AStarTile>)data)
        {
            // A tile without bytes is passed over silently, a damaged one is logged, and the
            // others still load.
            if (tile.mBytes is { } bytes && !m_aStarMapDataMgr.initData(tile.mRol, tile.mCol, bytes))
                Log.Error($"{tile.FileName} is damaged: it is no grid of heights, or not as long as its size says");
        }

        astarMap = new AStarMultiTileMap(m_aStarMapDataMgr, COL_COUNT, ROL_COUNT);
        pathFinder = new PathFinder(astarMap);
        // The counts belong to the cells of the former map; kept, they would hold cells of the new
        // one blocked after their obstacle is removed.
        covers.Clear();
    }

    /// <summary>
    /// A way that only reaches the ray's end also returns DT_SUCCESS, so a caller who must arrive
    /// has to compare the last corner with his goal. On failure the list is empty, not null. The
    /// sender and the extents have no influence.
    /// </summary>
    public override int FindStraightPath(IDetourSender? sender, Vector3 startPos, Vector3 endPos, out List<Vector3>? nodeList, float[]? extents)
    {
        var (start, end) = (OnMap(startPos), OnMap(endPos));
        // Where there is no way, one goes as far as the straight line leads.
        var points = pathFinder.findStraightPath(start, end, CellSize)
            ?? (Raycast(start, end) is var hit && IsFree(hit) ? pathFinder.findStraightPath(start, hit, CellSize) : null);
        nodeList = points?.ConvertAll(InScene) ?? [];
        if (points is not null)
            return DetourState.DT_SUCCESS;

        // Only the start is tested here, so a blocked end is reported as DT_ERR_NO_PATH.
        return IsFree(start) ? DetourState.DT_ERR_NO_PATH : DetourState.DT_ERR_NO_NEAR_START;
    }

    /// <summary>
    /// The state is DT_SUCCESS even from a blocked start; the hit point then keeps the x and z of
    /// the start.
    /// </summary>
    public override int Raycast(IDetourSender? sender, Vector3 startPos, Vector3 endPos, out Vector3 hitpoint)
    {
        hitpoint = InScene(Raycast(OnMap(startPos), OnMap(endPos)));
        return DetourState.DT_SUCCESS;
    }

    /// <summary>How far one gets on the map: to just inside the far border of the last cell that the line reaches.</summary>
    public Vector2 Raycast(Vector2 startPos, Vector2 endPos)
    {
        var first = PathFinder.posToCell(startPos, CellSize);
        if (AStarCell.isObstacle(astarMap.getCell(first.x, first.y)))
            return startPos;
        // Within one cell the end is reached exactly. This also keeps equal points away from the
        // Normalize below, which would turn a zero vector into NaN.
        if (first == PathFinder.posToCell(endPos, CellSize))
            return endPos;

        var last = PathFinder.cellToPos(pathFinder.raycast(startPos, endPos, CellSize), CellSize);
        return PathFinder.getNextPosBeforeNextCell(last, Vector2.Normalize(endPos - startPos), CellSize);
    }

    public override float GetHeight(IDetourSender? sender, Vector3 pos) => fixHeight(pos).Y;

    /// <summary>The position at the height of its cell.</summary>
    public Vector3 fixHeight(Vector3 pos)
    {
        var cell = PathFinder.posToCell(OnMap(pos), CellSize);
        // A cell has one height, so two points within it get the same Y; X and Z stay as given.
        return pos with { Y = astarMap.getHeight(cell.x, cell.y) };
    }

    public override bool IsPositionWalkable(IDetourSender? sender, Vector3 pos) => IsFree(OnMap(pos));

    public override Vector3 FixStartPoint(Vector3 startPos)
    {
        var cell = PathFinder.posToCell(OnMap(startPos), CellSize);
        // A cell that exists is accepted even when it is blocked; only a point without a cell
        // starts the search.
        if (astarMap.getCell(cell.x, cell.y) is not null)
            return startPos;

        // Rounds 1 to 4 each probe eight cells, and the first free one wins, so nearer rounds come
        // first. Round 1 tries offsets such as (-2, -1) and (-2, -2), round 4 reaches five cells
        // out. The found place keeps the height of the start, and without a find the start comes
        // back unchanged.
        for (var i = 1; i < FIX_THRESHOLD; i++)
        {
            var far = i + 1;
            foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(-far, -i), (-i, -far), (-i, far), (far, -i), (-far, -far), (-far, far), (far, -far), (far, far)])
            {
                if (astarMap.getCell(cell.x + dx, cell.y + dy) is { } found && !found.isObstacle())
                    return AStarDetourToEngine(new Vector3(PathFinder.cellToPos(found.getPoint(), CellSize), startPos.Y));
            }
        }

        return startPos;
    }

    public override void AddObstacle(Vector3 obstaclePosition, float width, float length)
    {
        foreach (var cell in CalculateCellListInAStarMap(OnMap(obstaclePosition), width / 2, length / 2))
        {
            if (astarMap.getCell(cell.x, cell.y) is null)
                continue;

            // Overlapping obstacles are counted per cell. With two on a cell the count is 2:
            // removing one leaves 1 and the cell blocked, removing the other frees it.
            covers[cell] = covers.GetValueOrDefault(cell) + 1;
            astarMap.SetObstacle(cell.x, cell.y);
        }
    }

    public override void RemoveObstacle(Vector3 obstaclePosition, float width, float length)
    {
        // The centre and size must be those given to AddObstacle, or other cells are counted down
        // than were counted up.
        foreach (var cell in CalculateCellListInAStarMap(OnMap(obstaclePosition), width / 2, length / 2))
        {
            if (covers.Remove(cell, out var count) && count > 1)
                covers[cell] = count - 1;
            else
                astarMap.RemoveObstacle(cell.x, cell.y);
        }
    }

    /// <summary>The squares under a rectangle on the map, as far as their tiles were read.</summary>
    /// <param name="width">From the centre to the side, like the length.</param>
    public List<Point> CalculateCellListInAStarMap(Vector2 centerPos2D, float width, float length)
    {
        var first = PathFinder.posToCell(centerPos2D - new Vector2(width, length), CellSize);
        var last = PathFinder.posToCell(centerPos2D + new Vector2(width, length), CellSize);
        var cells = new List<Point>();
        // Clamping to the map makes a rectangle that lies wholly outside yield no cells, as the
        // loop then starts behind its end.
        for (var x = Math.Max(first.x, 0); x <= Math.Min(last.x, astarMap.widthInCells - 1); x++)
            for (var y = Math.Max(first.y, 0); y <= Math.Min(last.y, astarMap.heightInCells - 1); y++)
            {
                // Whole division finds the tile, row before column: with 10 cells to a tile, x 23
                // lies in column 2.
                if (m_aStarMapDataMgr.getAstarData(y / astarMap.YCellCountPerTile, x / astarMap.XCellCountPerTile) is not (null or AStarDataNull))
                    cells.Add(new Point(x, y));
            }

        return cells;
    }

    private static Vector2 OnMap(Vector3 pos) => EngineToAStarDetour(pos).AsVector2();

    /// <summary>
    /// The 0 is only a filler for the height, which fixHeight replaces with that of the cell.
    /// </summary>
    private Vector3 InScene(Vector2 point) => fixHeight(AStarDetourToEngine(new Vector3(point, 0)));

    private bool IsFree(Vector2 point) => pathFinder.getCellWithErrorTolerate(point.X, point.Y) is not null;
}
