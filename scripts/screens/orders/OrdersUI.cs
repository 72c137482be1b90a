/*
 * Lists the customers of an order board, shows the chosen one's order or his waiting time, and
 * sends the player's decisions to the server. Only the id of the choice is kept, in chosen, and
 * Chosen looks the customer up each time, so it finds whoever bears that id after a replacement.
 * Taps change no order themselves: the answers handled here update the standing board and then
 * call Fill, which redraws from board and chosen. Between those, Update moves the clocks.
 */
using System.Globalization;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The village's notes: who wants what, and what he gives for it.</summary>
[UILogicHandler(Template)]
public sealed class OrdersUI : UILogicBase
{
    public const string Template = "UI-Orders";

    private const string CoinSound = "pig_sound_jinbi.wav";

    /// <summary>Seconds between two things that fly to the player's counters.</summary>
    private const float Stagger = 0.25f;

    private GameUIContainer? notes, wishes;
    private GameUIComponent? order, nobody, purse;
    private GameImage? portrait;
    private GameLabel? name, coins, stars, wait, price;
    private GameButton? deliver, gift;
    private GameButtonConfirm? refuse, hurry;
    private OrderBoard? board;
    /// <summary>
    /// The second last written to the large clock; -1 makes Count write it again.
    /// </summary>
    private int chosen, shownSeconds;

    /// <summary>The board that an answer is for: since the question the farm may have been put up anew.</summary>
    private static OrderBoard? Standing => Building.buildDic.Values.FirstOrDefault(static building => building is OrderBoard) as OrderBoard;

    /// <summary>
    /// Null before a board is shown, and when no customer bears the chosen id.
    /// </summary>
    private Customer? Chosen => board?.Customers.Find(customer => customer.Id == chosen);

    public static void Show(OrderBoard board) => Functions.UI.ShowUI(Template, board);

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        NeedUpdateByFrame = true;
        notes = Make<GameUIContainer>("Window:Notes");
        order = Make<GameUIComponent>("Window:Order");
        portrait = Make<GameImage>("Window:Order:Portrait:Face");
        name = Make<GameLabel>("Window:Order:Name");
        wishes = Make<GameUIContainer>("Window:Order:Wishes");
        purse = Make<GameUIComponent>("Window:Order:Coins");
        coins = Make<GameLabel>("Window:Order:Coins:Text");
        stars = Make<GameLabel>("Window:Order:Stars:Text");
        deliver = Make<GameButton>("Window:Order:DeliverBtn");
        deliver?.AddClickCallBack(Deliver);
        refuse = Make<GameButtonConfirm>("Window:Order:RefuseBtn");
        refuse?.ClickTipStr = "OrderRefuse";
        // Reads chosen at the tap, so this one handler serves whichever customer is shown then.
        refuse?.AddClickCallBack(_ => Server.Send(new CSOrderDel { OrderId = chosen }));
        nobody = Make<GameUIComponent>("Window:Nobody");
        wait = Make<GameLabel>("Window:Nobody:Time:Text");
        hurry = Make<GameButtonConfirm>("Window:Nobody:HurryBtn");
        hurry?.ClickTipStr = "CLickToConsumeDiamond";
        hurry?.AddClickCallBack(_ => Server.Send(new CSOrderDelSpeed { OrderId = chosen }));
        price = Make<GameLabel>("Window:Nobody:HurryBtn:Text");
        gift = Make<GameButton>("Window:GiftBtn");
        gift?.AddClickCallBack(static _ => Server.Send(new CSOrderGetReward()));
        SetCloseBtnID("Window:CloseBtn");
        // These handlers stay until Dispose, also while the screen is hidden. An answer then still
        // updates the board, while Fill draws nothing.
        Server.On<SCOrderDispatchResult>(this, HasDelivered);
        Server.On<SCOrderDelResult>(this, answer => Replace(answer.Info!));
        Server.On<SCOrderReqNewOrderResult>(this, answer => Replace(answer.Info!));
        Server.On<SCOrderGetRewardResult>(this, HasThanked);
        Server.On<SCOrderNewReward>(this, _ => SetGift(true));
    }

    public override void Dispose()
    {
        Server.Off(this);
        base.Dispose();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        board = (OrderBoard)param!;
        Events.Depot.ItemCountChange += Recount;
        Events.Building.ClearAllBuilding += Close;
        // Prefers the first customer who can be served, then the first of all, then 0 for an empty
        // board. If of 3, 5 and 8 only 8 can have his wishes, 8 is chosen.
        chosen = (board.Customers.Find(static customer => customer.CanHave) ?? board.Customers.FirstOrDefault())?.Id ?? 0;
        Fill();
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.Depot.ItemCountChange -= Recount;
        Events.Building.ClearAllBuilding -= Close;
    }

    public override void Update()
    {
        base.Update();
        var hasCome = false;
        // Each note is counted even after one has reported an arrival, since |= does not stop
        // early; otherwise the clocks behind it would miss a frame.
        for (var i = 0; i < notes?.ChildCount; i++)
            hasCome |= notes.GetChild<OrderNote>(i)?.Count() ?? false;
        // An arrival turns a clock into an offer, which takes a full redraw; without one only the
        // large clock needs to move.
        if (hasCome)
            Fill();
        else if (Chosen is { IsThere: false } customer)
            Count(customer);
    }

    private static string Write(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void Close() => CloseFrame();

    /// <summary>
    /// Which items changed does not matter: notes, wishes and the deliver button all depend on what
    /// the player holds, so everything is drawn again.
    /// </summary>
    private void Recount(List<int> items) => Fill();

    private void Choose(Customer customer)
    {
        chosen = customer.Id;
        Disarm();
        Fill();
    }

    /// <summary>The first of two taps was meant for the customer who was shown then.</summary>
    private void Disarm()
    {
        refuse?.Change2NoneClick();
        hurry?.Change2NoneClick();
    }

    private void Fill()
    {
        // Answers may come before the first showing or while hidden; OnShow fills the screen later
        // from the board it is given.
        if (board is null || !Frame!.Visible)
            return;

        gift?.Visible = board.HasGift;
        notes?.EnsureSize<OrderNote>(board.Customers.Count);
        for (var i = 0; i < board.Customers.Count; i++)
            notes?.GetChild<OrderNote>(i)?.Show(board.Customers[i], board.Customers[i].Id == chosen, Choose);
        if (Chosen is not { } customer)
            return;

        order?.Visible = customer.IsThere;
        nobody?.Visible = !customer.IsThere;
        // The clock may still show another customer's time. If both waits round to the same
        // second, Count would otherwise return early and leave the old price, which also depends
        // on the customer's Way.
        shownSeconds = -1;
        if (customer.IsThere)
            ShowOrder(customer);
        else
            Count(customer);
    }

    private void ShowOrder(Customer customer)
    {
        portrait?.Sprite = customer.Portrait;
        name?.Text = customer.Name;
        coins?.Text = Write(customer.Coins);
        stars?.Text = Write(customer.Experience);
        wishes?.EnsureSize<CostItem>(customer.Wishes.Count);
        for (var i = 0; i < customer.Wishes.Count; i++)
            wishes?.GetChild<CostItem>(i)?.Show(customer.Wishes[i].Id, customer.Wishes[i].Num);
        deliver?.SetGray(!customer.CanHave);
        // It can still be asked why.
        deliver?.Enable = true;
    }

    private void Count(Customer customer)
    {
        var seconds = (int)MathF.Ceiling(customer.Wait);
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        wait?.Text = Clock.Write(seconds);
        // Reckoned from the exact wait, but written only when the shown second changes, so clock
        // and price move together.
        price?.Text = Write(GameUtil.GetAddSpeedspend(customer.Wait, customer.Way));
    }

    private void Deliver(SceneObject sender)
    {
        if (Chosen is not { } customer)
            return;

        // Pairs what the player holds with what is asked, for each wish, as the check below needs
        // both numbers.
        var goods = customer.Wishes.ConvertAll(static wish => new ItemEx { confItem = ConfItem.Get(wish.Id), Count = GameUtil.GetItemCount(wish.Id), NeedCount = wish.Num });
        // If goods are missing, the request goes out without the check. Otherwise the check
        // decides: on false Send runs here, on true it is left to the callback that the check was
        // handed.
        if (!customer.CanHave || !GameUtil.CheckItemRemainingCount(goods, Send))
            Send();

        // Uses the customer caught at the tap, not chosen, so a delayed Send still means him if
        // another is picked meanwhile.
        void Send() => Server.Send(new CSOrderDispatch { OrderId = customer.Id });
    }

    private void HasDelivered(SCOrderDispatchResult answer)
    {
        // Info describes the next order but bears the id of the one just served. The served
        // customer must therefore be found, and his pay read, before Replace puts the next in his
        // place.
        if (answer.Result && board?.Customers.Find(customer => customer.Id == answer.Info?.OrderId) is { } served)
        {
            GameSoundMod.AddSound(CoinSound);
            Gains.Fly(purse, GameConst.CoinItemSn, served.Coins, 0);
            Gains.Fly(purse, GameConst.ExpItemSn, served.Experience, Stagger);
        }

        // Not tied to Result: an answer that refuses the delivery but brings an order still
        // updates the board.
        if (answer.Info is { } next)
            Replace(next);
    }

    private void HasThanked(SCOrderGetRewardResult answer)
    {
        if (!answer.Result)
            return;

        GameSoundMod.AddSound(CoinSound);
        Gains.Fly(gift, GameConst.CoinItemSn, answer.Coin, 0);
        Gains.Fly(gift, GameConst.ExpItemSn, answer.Exp, Stagger);
        // The item is optional and flies last: coins start at 0, experience at 0.25 and the item
        // at 0.5 seconds.
        if (answer.Item is { } item)
            Gains.Fly(gift, item.Id, item.Num, 2 * Stagger);
        // Comes after the flights, because they start from the gift button, which this may hide.
        SetGift(false);
    }

    private void SetGift(bool isThere)
    {
        // Without a standing board there is nothing to mark, and only the redraw remains.
        Standing?.HasGift = isThere;
        Fill();
    }

    private void Replace(DOrderInfo next)
    {
        Standing?.Replace(next);
        // Another customer's change leaves a first tap standing; only a new order under the chosen
        // id makes it void.
        if (next.OrderId == chosen)
            Disarm();
        Fill();
    }
}
