using System.Globalization;
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>What the animals of a pen need, and the trays for it: a bag of feed, and the basket for what they give.</summary>
[UILogicHandler(Template)]
public sealed class PenUI : UILogicBase
{
    public const string Template = "UI-WeiYang";

    private const string Feed = "WeiYang", Basket = "ShouHuo";

    /// <summary>How far from an animal a stroke may pass, in units of the farm.</summary>
    private const float Reach = 0.35f;

    /// <summary>The band of the screen in which the pen is seen, in canvas units.</summary>
    private const float HalfWidth = 130, Top = 960, Bottom = 720;

    /// <summary>From the middle of the screen to the trays, when both are there.</summary>
    private const float Aside = 118;

    /// <summary>Seconds between the thing that an animal gives and what the player learns from it.</summary>
    private const float StarDelay = 0.5f;

    private static readonly float experienceShare = float.Parse(ConfParam.Get("PRODUCE_EXP_PERCENT")!.value, CultureInfo.InvariantCulture) / 100;

    private OperationBase? feeding, gathering;
    private PenTool? feed;
    private GameUIComponent? list;
    private GameUIContainer? slots;
    private Pen? pen;

    /// <summary>Whether the present drag has met an animal.</summary>
    private bool hasWorked;

    public static void Show(Pen pen) => Functions.UI.ShowUI(Template, pen);

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        NeedUpdateByFrame = true;
        (feeding, feed) = MakeTray(Feed, FeedAlong);
        feed?.SyncOnDragStart += (_, _, _) => MissFeed();
        feed?.AddClickCallBack(_ => ExplainFeed());
        (gathering, var basket) = MakeTray(Basket, GatherAlong);
        basket?.AddClickCallBack(static _ => Tips.Say("PenBasket"));
        list = Make<GameUIComponent>("Animals");
        slots = Make<GameUIContainer>("Animals:Slots");
        Events.Game.ClearOperationUI += Close;
        Events.Building.ClearAllBuilding += Close;
        Server.On<SCFeedGrow>(this, HasGathered);
        Server.On<SCFeedEat>(this, HasFed);
        Server.On<SCFeedSpeed>(this, answer => Apply(answer.BuildId, answer.Info));
        Server.On<SCFeedCreate>(this, HasBought);
    }

    public override void Dispose()
    {
        Events.Game.ClearOperationUI -= Close;
        Events.Building.ClearAllBuilding -= Close;
        Server.Off(this);
        base.Dispose();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        pen = (Pen)param!;
        hasWorked = false;
        Glance.At(pen, HalfWidth, Top, Bottom);
        ShowNeeds();
    }

    public override void OnHide()
    {
        base.OnHide();
        Glance.Back();
        feeding?.InterruptDragEnd();
        gathering?.InterruptDragEnd();
    }

    public override void Update()
    {
        base.Update();
        var hasChanged = false;
        for (var i = 0; i < slots?.ChildCount; i++)
            hasChanged |= slots.GetChild<AnimalSlot>(i)?.Count() ?? false;
        if (hasChanged && !hasWorked)
            ShowNeeds();
    }

    private static Pen? Find(long id) => Building.FromIdGetBuilding(id) as Pen;

    /// <summary>Whether a stroke passes near a place.</summary>
    private static bool Meets(Vector3 from, Vector3 to, Vector3 place)
    {
        var (start, way) = (new Vector2(from.X, from.Y), new Vector2(to.X - from.X, to.Y - from.Y));
        var point = new Vector2(place.X, place.Y) - start;
        var along = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(point, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(point, way * along) < Reach;
    }

    private static void Place(OperationBase? tray, bool isNeeded, float x)
    {
        tray?.ShowDragItemRootUI();
        tray?.DragItemRoot?.X = x;
        tray?.Visible = isNeeded;
    }

    private void Close() => CloseFrame();

    private (OperationBase? Tray, PenTool? Tool) MakeTray(string id, Action<Vector3, Vector3> stroke)
    {
        if (Make<OperationBase>(id) is not { } tray)
            return default;

        tray.DragItemRootStr = $"{id}:Image";
        tray.FakeOnInit();
        var tool = Make<PenTool>($"{id}:Image:Image")!;
        tool.LieOn(tray);
        tray.CheckDragEvent += stroke;
        tool.SyncOnDragEnd += (_, _) => End();
        return (tray, tool);
    }

    private void ShowNeeds()
    {
        var (isReady, isHungry) = (pen!.HasReady, pen.HasHungry);
        var aside = isReady && isHungry ? Aside : 0;
        Place(gathering, isReady, -aside);
        Place(feeding, isHungry, aside);
        feed?.Show(GameUtil.GetItemIcon(pen.Kind.EatSn), GameUtil.GetItemCount(pen.Kind.EatSn));

        list?.Visible = true;
        var count = pen.Animals.Count;
        slots?.EnsureSize<AnimalSlot>(Math.Min(count + 1, pen.Kind.MaxNum));
        for (var i = 0; i < slots?.ChildCount; i++)
        {
            var number = i;
            if (i < count)
                slots.GetChild<AnimalSlot>(i)?.Show(pen.Animals[i], pen, () => Explain(pen.Animals[number]), () => Server.Send(new CSFeedSpeed { BuildId = pen.ObjectId, AnimalId = number }));
            else
                slots.GetChild<AnimalSlot>(i)?.ShowForSale(pen, () => Server.Send(new CSFeedCreate { BuildId = pen.ObjectId }));
        }
    }

    private void Apply(long home, DFeedInfo? info)
    {
        if (Find(home) is not { } where || info is null)
            return;

        where.Show(info);
        Refresh(where);
    }

    /// <summary>While the finger is at work nothing comes into its way.</summary>
    private void Refresh(Pen changed)
    {
        if (changed == pen && !hasWorked && Frame!.Visible)
            ShowNeeds();
    }

    /// <summary>Only this answer is about the meal: one about what the animal gave before may come while that is still awaited.</summary>
    private void HasFed(SCFeedEat answer)
    {
        if (answer.Info is { } info && Find(answer.BuildId) is { } home)
            home.Animals.ElementAtOrDefault(info.AnimalId)?.EndWaiting();
        Apply(answer.BuildId, answer.Info);
    }

    private void HasBought(SCFeedCreate answer)
    {
        if (!answer.Result || Find(answer.BuildId) is not { } home)
            return;

        GameSoundMod.AddSound(home.Animal.sound);
        Apply(answer.BuildId, answer.Info);
    }

    private void GatherAlong(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < pen?.Animals.Count; i++)
        {
            var animal = pen.Animals[i];
            if (!animal.IsReady || !Meets(from, to, animal.Position))
                continue;

            animal.Thank();
            Server.Send(new CSFeedGrow { BuildId = pen.ObjectId, AnimalId = i });
            // It has given all it had; the server tells when it was mistaken.
            animal.Apply(new DFeedInfo { GrowTime = -1 });
            MakeRoom();
        }
    }

    private void HasGathered(SCFeedGrow answer)
    {
        if (Find(answer.BuildId) is not { } home || answer.Info is not { } info)
            return;

        Apply(answer.BuildId, info);
        if (!answer.Result)
            return;

        var place = home.Animals[info.AnimalId].Position;
        for (var i = 0; i < home.Kind.GrowSn.Length; i++)
        {
            var (item, count) = (home.Kind.GrowSn[i], home.Kind.GrowNum[i]);
            Building.SceneItemFlyToUI(item, count, place, 0, false);
            Building.SceneItemFlyToUI(GameConst.ExpItemSn, Math.Max(1, (int)(ConfItem.Get(item)!.price * count * experienceShare)), place, StarDelay, false);
        }
    }

    /// <summary>A tap on an animal's slot does nothing by itself: it tells what would.</summary>
    private void Explain(PenAnimal animal)
    {
        if (animal.IsReady)
            Tips.Say("PenBasket");
        else if (animal.IsHungry)
            ExplainFeed();
    }

    private void ExplainFeed()
    {
        if (!MissFeed())
            Tips.Say("PenBag");
    }

    /// <summary>Says so if there is no feed; answers whether it has.</summary>
    private bool MissFeed()
    {
        if (ConfItem.Get(pen!.Kind.EatSn) is not { } item || GameUtil.GetItemCount(item.sn) > 0)
            return false;

        Tips.Say("NoFeed", item.name);
        return true;
    }

    private void FeedAlong(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < pen?.Animals.Count; i++)
        {
            var animal = pen.Animals[i];
            if (!animal.IsHungry || animal.IsWaiting || pen.FeedLeft <= 0 || !Meets(from, to, animal.Position))
                continue;

            animal.Eat();
            Server.Send(new CSFeedEat { BuildId = pen.ObjectId, AnimalId = i });
            MakeRoom();
        }
    }

    private void MakeRoom()
    {
        hasWorked = true;
        gathering?.HideDragItemRootUI();
        feeding?.HideDragItemRootUI();
        list?.Visible = false;
    }

    /// <summary>The finger lets go. If there is more to do, the trays come back.</summary>
    private void End()
    {
        if (!hasWorked)
            return;

        hasWorked = false;
        if (pen!.HasReady || (pen.HasHungry && pen.FeedLeft > 0))
            ShowNeeds();
        else
            CloseFrame();
    }
}
