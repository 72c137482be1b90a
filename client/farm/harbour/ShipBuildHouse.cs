using System.Globalization;
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The harbour: a dock with its cargo ship and three frigates, which do what the server tells of them.</summary>
/// <remarks>The vessels stay hidden until the server has told where the ship is.</remarks>
[ForScripts]
public partial class ShipBuildHouse : Building
{
    public const int G_ShipBuildSn = 1007, G_ShipFrigateBuildSn = 1008;
    public const int SHIP_RES_COUNT = 4, FRIGATE_COUNT = 3;
    public const long ShipBuildID = -990;

    private const string LeavingSound = "ship_sound_go.wav";

    /// <summary>The last wrong text of berths that was logged.</summary>
    private static string? reportedBerths;

    private int curShipResCount;

    /// <summary>What waits for the vessels: the last stage, and what has changed since.</summary>
    private Action? OnAllResLoadEndedExecute;

    /// <summary>The cells of the vessels, x and y by turns: the ship's first.</summary>
    private int[] ShipPosition = [];

    private ShipBuild? mShipBuild;
    private ShipFrigateBuild?[]? mShipFrigateBuildArray;

    /// <summary>Whether the player still waits for what the ship wants, and has not gone on to something else.</summary>
    private bool isCargoAwaited;

    public ShipBuildHouse(ConfBuildingBasics conf, bool isSelf) : base(conf)
    {
        IsSelf = isSelf;
        initCreateShiop();
        foreach (var (id, handler) in Handlers)
            MsgHandler.Reg(id, handler);
        Events.Game.ClearOperationUI += ForgetQuestion;
        Events.Ship.ShipGoAway += ShipGoAway;
        Events.Ship.OnActUpdateShipFinishProgress += OnActUpdateShipFinishProgress;
        if (!IsSelf)
            Events.Ship.ShowShipHelpAni += showShipHelpAni;
    }

    public bool IsResAllLoadEnd { get; private set; }

    /// <summary>Visitors can touch it too.</summary>
    public override bool IsNeedAddCollider => true;

    internal bool IsDisposed { get; private set; }

    internal long OwnerId => IsSelf ? PlayerInfo.Instance.HumanId : PlayerInfo.Instance.NeighborId;

    private IEnumerable<ShipFrigateBuild> Frigates => (mShipFrigateBuildArray ?? []).OfType<ShipFrigateBuild>();

    /// <summary>Asks what the ship wants.</summary>
    public override void ClickBuilding()
    {
        if (InvalidBuild)
        {
            base.ClickBuilding();
            return;
        }

        StopBlinkingSoon();
        isCargoAwaited = true;
        Functions.Net.Send.SafeInvoke(new CSShipInfoQuery { HumanID = OwnerId });
    }

    public void ShipGoAway()
    {
        Sail(mShipBuild, SHIPING_TYPE.GO_AWAY);
        foreach (var frigate in Frigates)
        {
            frigate.UpdateInfo(null);
            Sail(frigate, SHIPING_TYPE.GO_AWAY);
        }

        GameSoundMod.AddSound(LeavingSound);
    }

    public void ShipGoBack()
    {
        Sail(mShipBuild, SHIPING_TYPE.GO_BACK);
        foreach (var frigate in Frigates)
            Sail(frigate, SHIPING_TYPE.GO_BACK);
    }

    /// <param name="progress">The share of the cargo that is on board.</param>
    public void OnActUpdateShipFinishProgress(float progress) => AfterStage(() => mShipBuild?.FinishProgress = progress);

    /// <summary>Takes the vessels off the farm, for good.</summary>
    public void destroyShip()
    {
        mShipBuild?.Dispose();
        foreach (var frigate in Frigates)
            frigate.Dispose();
        (mShipBuild, mShipFrigateBuildArray, IsResAllLoadEnd) = (null, null, false);
    }

    /// <summary>The vessels stay: they go with <see cref="destroyShip"/>, or with all other buildings.</summary>
    public override void Dispose()
    {
        IsDisposed = true;
        OnAllResLoadEndedExecute = null;
        // Before the object that carries it goes to another building.
        RemoveHelpBubble();
        base.Dispose();
        foreach (var (id, handler) in Handlers)
            MsgHandler.UnReg(id, handler);
        Events.Game.ClearOperationUI -= ForgetQuestion;
        Events.Ship.OnActUpdateShipFinishProgress -= OnActUpdateShipFinishProgress;
        Events.Ship.ShipGoAway -= ShipGoAway;
        Events.Ship.ShowShipHelpAni -= showShipHelpAni;
        Events.Ship.RemoveListener.SafeInvoke();
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        base.OnLoad3DRes(name, thing);
        Open();
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        base.OnLoad2DRes(name, thing);
        Open();
    }

    private static void Sail(ShipBuild? vessel, SHIPING_TYPE way)
    {
        vessel?.Visible = true;
        vessel?.PlayShipPathAn(way);
    }

    /// <summary>What is missing or no number counts as 0.</summary>
    private static int[] ReadBerths()
    {
        var text = ConfParam.Get("SHIPPING_LOCATION")?.value ?? "";
        var (words, cells, isWhole) = (text.Split(','), new int[2 * SHIP_RES_COUNT], true);
        for (var i = 0; i < cells.Length; i++)
            isWhole &= i < words.Length && int.TryParse(words[i], CultureInfo.InvariantCulture, out cells[i]);

        if (!isWhole && text != reportedBerths)
            D.warn("SHIPPING_LOCATION should be {0} whole numbers, but is \"{1}\"", cells.Length, reportedBerths = text);
        return cells;
    }

    private void ForgetQuestion() => isCargoAwaited = false;

    private void Open()
    {
        Events.Ship.AddListener.SafeInvoke(this);
        OnAllResLoadEndedExecute += earlyNews;
        earlyNews = null;
        RunPending();
        if (IsSelf)
            showShipHelpAni(false);
        else
            DisplayObjCacheMgr.Instance.GetOrLoadTexture(HelpSprite, MakeHelpBubble);
    }

    private void initCreateShiop()
    {
        (ShipPosition, curShipResCount, IsResAllLoadEnd) = (ReadBerths(), 0, false);
        if (ConfBuildingBasics.Get(G_ShipBuildSn) is { } ship)
        {
            mShipBuild = new ShipBuild(ship);
            mShipBuild.SetShipBuidHouse(this);
            Launch(mShipBuild, ShipBuildID, berth: 0);
        }

        mShipFrigateBuildArray = new ShipFrigateBuild?[FRIGATE_COUNT];
        if (ConfBuildingBasics.Get(G_ShipFrigateBuildSn) is not { } frigate)
            return;

        for (var i = 0; i < FRIGATE_COUNT; i++)
            Launch(mShipFrigateBuildArray[i] = new ShipFrigateBuild(frigate, IsSelf), ShipFrigateBuild.ShipFrigateBuildID + i, berth: i + 1);
    }

    private void Launch(ShipBuild vessel, long id, int berth)
    {
        vessel.OnLoadResAction = onLoadResEnd;
        vessel.ObjectId = id;
        PutAtBerth(vessel, berth);
        vessel.OnLoad();
    }

    /// <param name="berth">0 for the ship, a frigate's slot for the frigate.</param>
    private void PutAtBerth(ShipBuild vessel, int berth) => vessel.SetPosition(ShipPosition[2 * berth], ShipPosition[2 * berth + 1]);

    private void onLoadResEnd(Building vessel)
    {
        vessel.Visible = false;
        if (++curShipResCount < SHIP_RES_COUNT)
            return;

        (curShipResCount, IsResAllLoadEnd) = (0, true);
        RunPending();
    }

    private void RunPending()
    {
        if (!IsResAllLoadEnd)
            return;

        var pending = OnAllResLoadEndedExecute;
        OnAllResLoadEndedExecute = null;
        pending?.Invoke();
    }
}
