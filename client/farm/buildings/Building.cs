using System.Numerics;
using Plotmere;
using Stage;

namespace BrixGame;

/// <summary>A building on the farm: what it is, where it stands, and how it comes and goes.</summary>
/// <remarks>
/// Whoever makes one sets its flags first, then its object id, its place, and then loads it: the id enters it into the
/// farm's list of buildings, which looks at the flags.
/// </remarks>
[ForScripts]
public partial class Building : MapBaseEntity
{
    /// <summary>The kind of obstacles that the player clears away. They are in no list of buildings.</summary>
    private const string ObstacleTree = "ObstacleTree";

    private bool mPositionIsDirty;
    private Point[]? PointArray;

    public Building()
    {
    }

    public Building(ConfBuildingBasics conf) => InitConfData(conf);

    /// <summary>Whether the list of buildings loses it when it goes.</summary>
    public bool RemoveDeleteInDic = true;

    public ConfBuildingBasics? Conf { get; private set; }

    public ConfBuildingBasics? ConfBuilding => Conf;

    public ConfBuildingType? ConfBuildingType { get; private set; }

    /// <summary>None for buildings that can always be had.</summary>
    public ConfBuildingLimit? ConfBuildingLimit { get; private set; }

    /// <summary>Whether it stands on the player's own farm.</summary>
    public bool IsSelf { get; set; } = true;

    /// <summary>Whether it is ticked on the player's own farm.</summary>
    public virtual bool NeedUpdate { get; set; }

    /// <summary>Whether it is ticked on the farm of somebody else.</summary>
    public virtual bool NeedUpdateInNeighbor { get; set; }

    /// <summary>Whether its cells are marked while it is dragged.</summary>
    public virtual bool IsCommonBuilding { get; set; } = true;

    /// <summary>Whether it blinks when it is selected.</summary>
    public virtual bool IsNeedSelectEffect { get; set; } = true;

    /// <summary>Whether a tap makes no sound.</summary>
    public bool IsIgnorePlaySound { get; set; }

    /// <summary>The cell that it was last placed on, where its marks are.</summary>
    public Vector2 ServerPos { get; set; }

    /// <summary>Whether it is broken and wants to be repaired.</summary>
    public bool InvalidBuild { get; private set; }

    public override float Width => Conf?.Width ?? 0;

    public override float Height => Conf?.Heigh ?? 0;

    public override float ColliderWidth => ShownSize.X;

    public override float ColliderHeight => ShownSize.Y;

    /// <summary>Only the player's own buildings cover cells and can be touched.</summary>
    public override bool IsNeedAddCollider
    {
        get => IsSelf;
        set { }
    }

    public virtual bool IsEnabledCollision => true;

    public override long ObjectId
    {
        get => base.ObjectId;
        set
        {
            if (base.ObjectId != 0 && base.ObjectId != value)
                RemoveBuilding(this, base.ObjectId);
            base.ObjectId = value;
            AddBuilding(this, value);
        }
    }

    /// <summary>A sprite knows its size, whichever is shown: that of the finished, the broken or the unfinished building. Those of models are in the tables.</summary>
    private Vector2 ShownSize => SpriteRenderer is { Sprite: { } picture }
        ? picture.Size * DisplayScale
        : new Vector2(ConfBuildingType?.SpriteWidth ?? 0, ConfBuildingType?.SpriteHeight ?? 0);

    private int CellsWide => (int)Width;

    private int CellsHigh => (int)Height;

    /// <summary>The footprint as the grid names it.</summary>
    private int Footprint => CellsWide * 10 + CellsHigh;

    private bool LiesOnMap => TiledMod.GetInstance().IsOnMap((int)ServerPos.X, (int)ServerPos.Y, Footprint);

    public void InitConfData(ConfBuildingBasics conf)
    {
        Conf = conf;
        ConfBuildingType = ConfBuildingType.Get(conf.Model) ?? throw new InvalidOperationException($"Building {conf.sn} has no model {conf.Model}.");
        ConfBuildingLimit = ConfBuildingLimit.Get(conf.sn);
        Lessen = ConfBuildingType.lessen;
        ResName = ConfBuildingType.BuildingModel;
        PrepareLooks();
    }

    public virtual void InitConfData(ConfBuildingBasics conf, bool flag) => InitConfData(conf);

    /// <summary>The name of its kind, by which scripts tell their buildings apart.</summary>
    public virtual string BuildTypeName() => "";

    /// <summary>Breaks it. It looks broken from the next time that it is loaded.</summary>
    public void SetInvalidBuild()
    {
        InvalidBuild = true;
        ResName = ConfBuildingType!.RepairAniName;
    }

    /// <summary>Whether it works: it is whole, and the player has the level that opens it.</summary>
    public virtual bool CheckBuildingValid() =>
        !InvalidBuild && (ConfBuildingLimit is not { OpenClass: > 0 } limit || PlayerLevel >= limit.OpenClass);

    /// <summary>Places it on a cell.</summary>
    public virtual void SetPosition(int x, int y)
    {
        if (Conf is null)
            return;

        Position = ResetZOrder(TiledMod.GetInstance().TiledPos2WorldPos(x, y, Conf.Width, Conf.Heigh));
        ServerPos = new Vector2(x, y);
        mPositionIsDirty = true;
        if (IsNeedAddCollider)
            AddTMXData();
    }

    /// <summary>Covers its cells. One that juts out over the map's edge covers none.</summary>
    public virtual void AddTMXData()
    {
        if (LiesOnMap)
        {
            TiledMod.GetInstance().SetBuilding2NormalData(
                (int)ServerPos.X, (int)ServerPos.Y, Footprint, ObjectId,
                (int)(BuildTypeName() == ObstacleTree ? LayerGidType.UnLockWeeds : LayerGidType.Building));
        }
    }

    /// <summary>Frees its cells.</summary>
    public virtual void ClearTMXData()
    {
        if (LiesOnMap)
            TiledMod.GetInstance().RevertBuilding2NormalData((int)ServerPos.X, (int)ServerPos.Y, Footprint);
    }

    /// <summary>Whether a cell belongs to it. Small tall things are also met by the cells that their picture hides.</summary>
    public bool CheckTiledPosIsInBuild(Point pos)
    {
        if (mPositionIsDirty || PointArray is null)
        {
            mPositionIsDirty = false;
            PointArray = FindCells();
        }

        foreach (var cell in PointArray)
        {
            if (cell.X == pos.X && cell.Y == pos.Y)
                return true;
        }

        return false;
    }

    /// <summary>Starts to load what shows it.</summary>
    public void OnLoad()
    {
        if (BuildingResType == BuildingResType.BuildNoSet)
            BuildingResType = ConfBuildingType!.TextureRes ? BuildingResType.BuildRes2D : BuildingResType.BuildRes3D;

        if (BuildingResType == BuildingResType.BuildRes2D)
            Load2D();
        else
            Load3D();
    }

    /// <summary>One frame, for buildings that are ticked.</summary>
    public virtual void Update()
    {
    }

    public virtual void Recycle()
    {
    }

    /// <summary>Takes it off the farm. Its cells stay covered: free them first with <see cref="ClearTMXData"/>.</summary>
    public override void Dispose()
    {
        SelectBuilding.Forget(this);
        LeaveLooks();
        AnimationImageArray = [];
        base.Dispose();
        if (RemoveDeleteInDic)
            RemoveBuilding(this, ObjectId);
    }

    protected override void OnSetPostion()
    {
        base.OnSetPostion();
        mPositionIsDirty = true;
    }

    private Point[] FindCells()
    {
        var grid = TiledMod.GetInstance();
        var anchor = AnchorCell();
        var cells = grid.GetBuildingPosData(anchor.X, anchor.Y, CellsWide, CellsHigh);
        if (cells.Length != 1 || ColliderHeight is 0 or 1)
            return cells;

        // The cell straight above another one is two rows up.
        return [.. Enumerable.Range(0, (int)ColliderHeight).Select(i => new Point(cells[0].X, cells[0].Y - 2 * i))];
    }

    /// <summary>The left corner cell of where it is now.</summary>
    private Point AnchorCell()
    {
        var cell = TiledMod.GetInstance().WorldPos2TiledPos(Position.X, Position.Y, CellsWide, CellsHigh);
        return new Point((int)cell.X, (int)cell.Y);
    }
}
