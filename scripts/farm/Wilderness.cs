using msg;
using Plotmere;

namespace BrixGame;

/// <summary>What was there before the farm: trees and rocks to be cleared away, and land that lies in mist until it is opened.</summary>
public sealed class Wilderness : BrixModule
{
    private readonly List<Obstacle> standing = [];

    /// <summary>What grows under the mist: it is seen when the land opens.</summary>
    private readonly List<ObstacleItem> hidden = [];

    private int openedPieces;
    private bool isHome;

    private static TiledMod Grid => TiledMod.GetInstance();

    public override void Start()
    {
        Events.Building.ClearAllBuilding += Leave;
        Server.On<SCMapClear>(HasCleared);
        Server.On<SCMapUnlock>(HasOpened);
    }

    /// <summary>Lays out what the player has left of it.</summary>
    /// <param name="cleared">The trees and rocks that are gone.</param>
    /// <param name="opened">The pieces of land that are open.</param>
    /// <param name="isOwn">On others' farms it can only be looked at.</param>
    public void Show(List<int> cleared, List<int> opened, bool isOwn = true)
    {
        isHome = isOwn;
        openedPieces = opened.Count;
        foreach (var piece in Grid.InitObstacleLandInfo(Kinds(areLand: true), opened))
            PutUp(piece);
        foreach (var tree in Grid.InitObstacleTreeInfo(Kinds(areLand: false), cleared))
        {
            if (tree.OverLapping)
                hidden.Add(tree);
            else
                PutUp(tree);
        }
    }

    /// <summary>What it takes to be rid of an obstacle now. Land costs more with every piece.</summary>
    public (int Item, int Count)[] PriceOf(Obstacle obstacle)
    {
        var share = obstacle.IsLand ? NextPiece?.Coefficient ?? 1 : 1;
        var row = obstacle.Item.ConfData.confUnlock!;
        return [.. row.ExpendType.Zip(row.ExpendNum, (item, count) => (item, (int)MathF.Round(count * share, MidpointRounding.AwayFromZero)))];
    }

    /// <summary>The level from which on the next piece of land can be had.</summary>
    public int LandLevel => ConfArea.Get(NextPiece?.area ?? 0)?.Level ?? 0;

    private ConfUnLockCoe? NextPiece => ConfUnLockCoe.Get(openedPieces);

    private static Dictionary<int, ObstacleConfData> Kinds(bool areLand)
    {
        var kinds = new Dictionary<int, ObstacleConfData>();
        foreach (var row in ConfUnLock.array)
        {
            if (row.isArea == areLand)
                kinds[row.sn] = new ObstacleConfData
                {
                    Width = row.width,
                    Height = row.height,
                    Gid = row.sn,
                    InfoData = areLand ? row.DataInfo : null,
                    confBuildingBasics = ConfBuildingBasics.Get(row.BuildingBasicSn),
                    confUnlock = row,
                };
        }

        return kinds;
    }

    private void PutUp(ObstacleItem item)
    {
        var obstacle = new Obstacle(item, this) { IsSelf = isHome, ObjectId = item.Index };
        obstacle.SetPosition(item.PosX, item.PosY);
        Curtain.Await(obstacle);
        obstacle.OnLoad();
        standing.Add(obstacle);
    }

    private void Leave()
    {
        foreach (var obstacle in standing)
        {
            Grid.ClearObstacleInfo(obstacle.Item);
            obstacle.ClearTMXData();
            obstacle.Dispose();
        }

        standing.Clear();
        hidden.Clear();
    }

    private void HasCleared(SCMapClear answer)
    {
        if (answer is { Result: true, Pos: { } place } && Take(place.X, place.Y) is { } obstacle)
            Vanish(obstacle);
    }

    private void HasOpened(SCMapUnlock answer)
    {
        if (answer is not { Result: true, Rect: { } piece } || Take(piece.X, piece.Y) is not { } mist)
            return;

        openedPieces++;
        Vanish(mist);
        foreach (var tree in hidden.FindAll(tree => mist.CheckTiledPosIsInBuild(new Point(tree.PosX, tree.PosY))))
        {
            hidden.Remove(tree);
            PutUp(tree);
        }
    }

    private Obstacle? Take(int x, int y)
    {
        var found = standing.Find(obstacle => obstacle.Item.PosX == x && obstacle.Item.PosY == y);
        if (found is not null)
            standing.Remove(found);
        return found;
    }

    private static void Vanish(Obstacle obstacle)
    {
        GameSoundMod.AddSound(obstacle.Item.ConfData.confUnlock!.Sound);
        ParticleCacheMgr.Instance.PlayParticle("e_start_03", obstacle.Position, 5);
        Grid.ClearObstacleInfo(obstacle.Item);
        obstacle.ClearTMXData();
        obstacle.Dispose();
    }
}
