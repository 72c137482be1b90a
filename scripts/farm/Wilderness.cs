using System.Numerics;
using msg;
using Plotmere;

namespace BrixGame;

/// <summary>What was there before the farm: trees and rocks to be cleared away, and land that lies in mist until it is opened.</summary>
public sealed class Wilderness : BrixModule
{
    /// <summary>How far the mist rises over its ground, in units of the farm.</summary>
    private const float MistHeight = 0.6f;

    private readonly List<Obstacle> standing = [];

    /// <summary>What grows under the mist: it is seen as soon as one of its cells is open.</summary>
    private readonly List<ObstacleItem> hidden = [];

    private readonly List<LandSign> signs = [];

    private int openedPieces;
    private bool isHome, areSignsDue;

    private static TiledMod Grid => TiledMod.GetInstance();

    public override void Start()
    {
        Events.Building.ClearAllBuilding += Leave;
        Server.On<SCMapClear>(HasCleared);
        Server.On<SCMapUnlock>(HasOpened);
        Events.PlayerInfoEvent.PlayerLevelChange += (_, _) => areSignsDue = true;
    }

    public override void Update()
    {
        if (areSignsDue && FrameMgr.Instance.IsVisible("UI-HeadUIPanel") && standing.TrueForAll(static obstacle => obstacle.DisplayObj is not null))
            PutUpSigns();
    }

    /// <summary>The piece of land in whose mist a place lies.</summary>
    public Obstacle? LandUnder(Vector3 place) => LandAt(place.X, place.Y) ?? LandAt(place.X, place.Y - MistHeight);

    public static bool ReachesIntoMist(ObstacleItem tree) => Array.Exists(CellsOf(tree), IsInMist);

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
        hidden.AddRange(Grid.InitObstacleTreeInfo(Kinds(areLand: false), cleared));
        Reveal();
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

    private static Point[] CellsOf(ObstacleItem tree) => Grid.GetBuildingPosData(tree.PosX, tree.PosY, tree.ConfData.Width, tree.ConfData.Height);

    private static bool IsInMist(Point cell) => Grid.CheckPositionIsUnLockArea(cell.X, cell.Y) is > 0 and var cover && (cover & (int)LayerGidType.UnLockArea) != 0;

    private Obstacle? LandAt(float x, float y)
    {
        var cell = Grid.WorldPos2TiledPos(x, y);
        return standing.Find(obstacle => obstacle.IsLand && obstacle.CheckTiledPosIsInBuild(new Point((int)cell.X, (int)cell.Y)));
    }

    /// <summary>Shows what the mist does not hide any more.</summary>
    private void Reveal()
    {
        foreach (var tree in hidden.FindAll(static tree => !Array.TrueForAll(CellsOf(tree), IsInMist)))
        {
            hidden.RemoveAll(other => other.Index == tree.Index);
            PutUp(tree);
        }

        areSignsDue = true;
    }

    /// <summary>Land that the player is too young for tells when it can be had.</summary>
    private void PutUpSigns()
    {
        TakeDownSigns();
        if (!isHome || Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke() >= LandLevel)
            return;

        foreach (var piece in standing.FindAll(static obstacle => obstacle.IsLand))
            signs.Add(new LandSign(piece, LandLevel));
    }

    private void TakeDownSigns()
    {
        foreach (var sign in signs)
            sign.Dispose();
        signs.Clear();
        areSignsDue = false;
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
        TakeDownSigns();
        foreach (var obstacle in standing)
        {
            Grid.ClearObstacleInfo(obstacle.Item);
            obstacle.Dispose();
        }

        foreach (var tree in hidden)
            Grid.ClearObstacleInfo(tree);
        standing.Clear();
        hidden.Clear();
    }

    private void HasCleared(SCMapClear answer)
    {
        if (answer is { Result: true, Pos: { } place } && Take(place.X, place.Y, isLand: false) is { } obstacle)
            Vanish(obstacle);
    }

    private void HasOpened(SCMapUnlock answer)
    {
        if (answer is not { Result: true, Rect: { } piece } || Take(piece.X, piece.Y, isLand: true) is not { } mist)
            return;

        openedPieces++;
        TakeDownSigns();
        Vanish(mist);
        Reveal();
    }

    private Obstacle? Take(int x, int y, bool isLand)
    {
        var found = standing.Find(obstacle => obstacle.IsLand == isLand && obstacle.Item.PosX == x && obstacle.Item.PosY == y);
        if (found is not null)
            standing.Remove(found);
        return found;
    }

    private static void Vanish(Obstacle obstacle)
    {
        GameSoundMod.AddSound(obstacle.Item.ConfData.confUnlock!.Sound);
        ParticleCacheMgr.Instance.PlayParticle("e_start_03", obstacle.Position, 5);
        Grid.ClearObstacleInfo(obstacle.Item);
        obstacle.Dispose();
    }
}
