/*
 * Shows the ship from the SCShipInfoQuery that OnShow receives and keeps. A list with boxes means
 * that the ship is docked, an empty or absent one that it is at sea, and Fill shows the matching
 * parts of the window. Server answers change the kept record and call Fill again, or close the
 * window; Update only runs the clock. Clicks send requests, and their effect is seen when the
 * answers arrive.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>The ship's boxes and what its voyage brings; while it is at sea, when it will be back.</summary>
[UILogicHandler(Template)]
public sealed class ShippingUI : UILogicBase
{
    public const string Template = "UI-chuanyun";

    private const string LoadSound = "building_sound_tap.wav", CoinSound = "pig_sound_jinbi.wav";
    private const int ByOwner = 1;

    /// <summary>Seconds between two things that fly to the player's counters.</summary>
    private const float Stagger = 0.25f;

    private GameUIContainer? boxes, pay, next;
    private GameUIComponent? voyage, away, wishes;
    private GameLabel? time;
    private GameButton? sail, call;
    /// <summary>
    /// Starts as an empty record, so that handlers which run before the first OnShow find no boxes
    /// instead of null.
    /// </summary>
    private SCShipInfoQuery ship = new();
    private float endsAt;
    private int shownSeconds;

    private List<DShipBox> Boxes => ship.BoxInfosList ?? [];

    private bool IsOwn => ship.HumanID == PlayerInfo.Instance.HumanId;

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        NeedUpdateByFrame = true;
        time = Make<GameLabel>("Window:Top:Time:Text");
        call = Make<GameButton>("Window:Top:CallBtn");
        call?.AddClickCallBack(static _ => Server.Send(new CSShipsShout()));
        boxes = Make<GameUIContainer>("Window:Boxes");
        voyage = Make<GameUIComponent>("Window:Voyage");
        pay = Make<GameUIContainer>("Window:Voyage:Pay");
        sail = Make<GameButton>("Window:Voyage:SailBtn");
        sail?.AddClickCallBack(Sail);
        away = Make<GameUIComponent>("Window:Away");
        wishes = Make<GameUIComponent>("Window:Next");
        next = Make<GameUIContainer>("Window:Next:Goods");
        SetCloseBtnID("Window:CloseBtn");
        // These handlers stay from OnInit until Dispose, not merely while the window is shown, so
        // an answer can also reach it when it is hidden.
        Server.On<SCShipFinishItem>(this, HasLoaded);
        Server.On<SCShipBoxUpdate>(this, Stow);
        Server.On<SCShipRequestHelp>(this, HasAsked);
        Server.On<SCShipShout>(this, HasShouted);
        Server.On<SCShipGo>(this, HasSailed);
        // The ship moves: that is worth watching.
        Server.On<SCShipGuardInfoQuery>(this, _ => Close());
        Server.On<SCShipBeAttachHint>(this, SufferRaid);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Each of these two subscriptions is undone in OnHide. Without that, every further opening
        // would add another call of Fill for the same change.
        Events.Depot.ItemCountChange += Recount;
        Events.Building.ClearAllBuilding += Close;
        SelectBuilding.ClearLockbuilding();
        // The record has to be in place before Fill reads it. Its time is in milliseconds and
        // becomes a moment on the local clock; the -1 equals no number of seconds that Update can
        // reach, so the text is written at once, even at zero.
        ship = (SCShipInfoQuery)param!;
        (endsAt, shownSeconds) = (TimeUtil.RealtimeSinceStartup + ship.Time / 1000f, -1);
        Fill();
        if (Building.FromIdGetBuilding(ShipBuildHouse.ShipBuildID) is { } vessel)
            Glance.At(vessel, halfWidth: 20, top: 1000, bottom: 980);
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.Depot.ItemCountChange -= Recount;
        Events.Building.ClearAllBuilding -= Close;
        Glance.Back();
    }

    public override void Dispose()
    {
        Server.Off(this);
        base.Dispose();
    }

    public override void Update()
    {
        base.Update();
        // Rounded up, so 59.2 seconds are shown as 60, and zero appears only when the time has run
        // out.
        var seconds = Math.Max(0, (int)MathF.Ceiling(endsAt - TimeUtil.RealtimeSinceStartup));
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        time?.Text = LocaleMod.GetString(Boxes.Count > 0 ? "ShipLeaves" : "ShipReturns", Clock.Write(seconds));
        // The number stays at zero from then on and Update returns early, so the arrival is
        // reported once for each opening, and by the owner only.
        if (seconds == 0 && IsOwn)
            Server.Send(new CSShipArrival());
    }

    /// <summary>
    /// Fits the row to the number of items and fills it in their order. Wanted goods and gains are
    /// drawn by different methods of the same component.
    /// </summary>
    private static void Lay(GameUIContainer? row, List<DItem> items, bool areWanted)
    {
        row?.EnsureSize<CostItem>(items.Count);
        for (var i = 0; i < items.Count; i++)
        {
            if (areWanted)
                row?.GetChild<CostItem>(i)?.Show(items[i].Id, items[i].Num);
            else
                row?.GetChild<CostItem>(i)?.ShowGain(items[i].Id, items[i].Num);
        }
    }

    private void Close() => CloseFrame();

    /// <summary>
    /// Which items changed does not matter: a new count can switch the buttons of several boxes, so
    /// all is drawn again.
    /// </summary>
    private void Recount(List<int> items) => Fill();

    private void Fill()
    {
        var isDocked = Boxes.Count > 0;
        boxes?.Visible = isDocked;
        boxes?.EnsureSize<CargoBox>(Boxes.Count);
        for (var i = 0; i < Boxes.Count; i++)
            boxes?.GetChild<CargoBox>(i)?.Show(Boxes[i], ship.HumanID, ship.HelpCount > 0);

        call?.Visible = isDocked && IsOwn && ship is { GuardNum: 0, SayTime: <= 0 };
        voyage?.Visible = isDocked && IsOwn;
        Lay(pay, ship.ShipRewardList ?? [], areWanted: false);
        // An empty list would pass this test as well, but then the ship is away and the button is
        // hidden with the voyage.
        sail?.SetGray(!Boxes.TrueForAll(CargoBox.IsFull));
        // It can still be asked why.
        sail?.Enable = true;

        away?.Visible = !isDocked;
        // Without a list the wishes are hidden; an empty list would still show them, with no goods
        // in the row.
        wishes?.Visible = !isDocked && ship.NextShipItemSnList is not null;
        Lay(next, ship.NextShipItemSnList ?? [], areWanted: true);
    }

    private void Sail(SceneObject sender)
    {
        if (Boxes.TrueForAll(CargoBox.IsFull))
            Server.Send(new CSShipGo { Type = ByOwner });
        else
            Tips.Say("ShipNotFull");
    }

    /// <summary>A raid is worth watching too, and leaves less of the pay that is promised here.</summary>
    private void SufferRaid(SCShipBeAttachHint raid)
    {
        if (!raid.Guard)
            Close();
    }

    private void HasLoaded(SCShipFinishItem answer)
    {
        // An answer about a box that is not in the kept record is ignored. Only the rewards fly
        // from here; the box itself turns full when its SCShipBoxUpdate reaches Stow.
        var place = Boxes.FindIndex(box => box.BoxId == answer.BoxId);
        if (!answer.Result || place < 0)
            return;

        GameSoundMod.AddSound(LoadSound);
        foreach (var reward in Boxes[place].RewardList ?? [])
            Gains.Fly(boxes?.GetChild<CargoBox>(place), reward.Id, reward.Num, 0);
    }

    private void Stow(SCShipBoxUpdate news)
    {
        var place = Boxes.FindIndex(box => box.BoxId == news.Box!.BoxId);
        if (place < 0)
            return;

        // Boxes hands out the record's own list whenever a place was found, so this write lasts.
        Boxes[place] = news.Box!;
        Fill();
    }

    private void HasAsked(SCShipRequestHelp answer)
    {
        // The number of calls left is taken over even from a refusal, since Fill decides by it
        // whether boxes may still offer to ask.
        ship.HelpCount = answer.HelpCount;
        if (answer.Result)
            Boxes.Find(box => box.BoxId == answer.BoxId)?.State = EShipBoxState.HELP_UNFINISH;
        Fill();
    }

    private void HasShouted(SCShipShout answer)
    {
        ship.SayTime = answer.Time;
        Fill();
    }

    private void HasSailed(SCShipGo answer)
    {
        if (!answer.Result)
            return;

        GameSoundMod.AddSound(CoinSound);
        var rewards = answer.RewardList ?? [];
        // Each reward starts from the child of the pay row with the same index, a little after the
        // one before: the third one waits 2 * 0.25 = 0.5 seconds.
        for (var i = 0; i < rewards.Count; i++)
            Gains.Fly(pay?.GetChild<CostItem>(i), rewards[i].Id, rewards[i].Num, i * Stagger);
        Close();
    }
}
