using System.Globalization;
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The trays for work with the animals: a bag of feed, the basket for what they give, and one more animal for coins.</summary>
[UILogicHandler(Template)]
public sealed class PenUI : UILogicBase
{
    private const string Template = "UI-WeiYang", Feed = "WeiYang", Basket = "ShouHuo";

    /// <summary>How far from an animal a stroke may pass, in units of the farm.</summary>
    private const float Reach = 0.35f;

    private OperationBase? feeding, gathering;
    private PenTool? feed;
    private GameUIComponent? buy;
    private GameImage? newcomer;
    private GameLabel? price;
    private Pen? pen;

    /// <summary>Whether the present drag has met an animal.</summary>
    private bool hasWorked;

    public static void Show(Pen pen) => Functions.UI.ShowUI(Template, pen);

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        (feeding, feed) = MakeTray(Feed, FeedAlong);
        (gathering, _) = MakeTray(Basket, GatherAlong);
        buy = Make<GameButton>("Buy");
        buy?.AddClickCallBack(Buy);
        newcomer = Make<GameImage>("Buy:Icon");
        price = Make<GameLabel>("Buy:Price:Text");
        Events.Game.ClearOperationUI += () => CloseFrame();
        Events.Building.ClearAllBuilding += () => pen = null;
        Server.On<SCFeedGrow>(HasGathered);
        Server.On<SCFeedEat>(static answer => Find(answer.BuildId)?.Show(answer.Info!));
        Server.On<SCFeedSpeed>(static answer => Find(answer.BuildId)?.Show(answer.Info!));
        Server.On<SCFeedCreate>(HasBought);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        pen = (Pen)param!;
        ShowTools();
        ShowNewcomer();
        if (!pen.HasReady && !pen.HasHungry && pen.Animals.Count > 0)
            OfferHurry();
    }

    public override void OnHide()
    {
        base.OnHide();
        feeding?.InterruptDragEnd();
        gathering?.InterruptDragEnd();
    }

    private static Pen? Find(long id) => Building.FromIdGetBuilding(id) as Pen;

    private (OperationBase? Tray, PenTool? Tool) MakeTray(string id, Action<Vector3, Vector3> stroke)
    {
        if (Make<OperationBase>(id) is not { } tray)
            return default;

        tray.DragItemRootStr = $"{id}:Image";
        tray.FakeOnInit();
        var tool = Make<PenTool>($"{id}:Image:Image")!;
        tray.CreateCopyCompoent(tool);
        tool.UpdateInfo(tray);
        tray.CheckDragEvent += stroke;
        tool.SyncOnDragEnd += (_, _) => End();
        return (tray, tool);
    }

    private void ShowTools()
    {
        var (isReady, isHungry) = (pen!.HasReady, pen.HasHungry);
        gathering?.ShowDragItemRootUI();
        gathering?.Visible = isReady;
        feeding?.ShowDragItemRootUI();
        feeding?.Visible = isHungry && !isReady;
        feed?.Show(GameUtil.GetItemIcon(pen.Kind.EatSn), GameUtil.GetItemCount(pen.Kind.EatSn));
    }

    private void ShowNewcomer()
    {
        buy?.Visible = pen!.Animals.Count < pen.Kind.MaxNum;
        newcomer?.Sprite = pen!.Animal.IconName;
        var cost = pen!.Kind.CostNum.ToString(CultureInfo.InvariantCulture);
        price?.Text = pen.Kind.CostNum > GameUtil.GetItemCount(pen.Kind.CostSn) ? GameConst.MissingCountColor + cost + GameConst.MissingCountColorEnd : cost;
    }

    /// <summary>All animals are busy: the next one to be ready can be made to hurry.</summary>
    private void OfferHurry()
    {
        var next = 0;
        for (var i = 1; i < pen!.Animals.Count; i++)
        {
            if (pen.Animals[i].Left < pen.Animals[next].Left)
                next = i;
        }

        var (id, left) = (pen.ObjectId, pen.Animals[next].Left);
        Events.MainUILogic.ShowAcceleratePage.SafeInvoke(new CommonSpeedUpConfig
        {
            position = SceneStaticData.MainCamera!.WorldToScreen(pen.Position),
            buildId = id,
            name = pen.Animal.Name,
            time = left,
            totalTime = pen.Kind.Time,
            diamond = GameUtil.GetAddSpeedspend(left, pen.Kind.Time),
            ClickDoAction = () => Server.Send(new CSFeedSpeed { BuildId = id, AnimalId = next }),
        });
    }

    private void Buy(SceneObject sender) => Server.Send(new CSFeedCreate { BuildId = pen!.ObjectId });

    private void HasBought(SCFeedCreate answer)
    {
        if (!answer.Result || Find(answer.BuildId) is not { } home)
            return;

        home.Show(answer.Info!);
        GameSoundMod.AddSound(home.Animal.sound);
        if (home == pen && Frame!.Visible)
            OnShow(pen);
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
            MakeRoom(gathering);
        }
    }

    private static void HasGathered(SCFeedGrow answer)
    {
        if (Find(answer.BuildId) is not { } home || answer.Info is not { } info)
            return;

        home.Show(info);
        if (!answer.Result)
            return;

        for (var i = 0; i < home.Kind.GrowSn.Length; i++)
            Building.SceneItemFlyToUI(home.Kind.GrowSn[i], home.Kind.GrowNum[i], home.Animals[info.AnimalId].Position, 0, false);
    }

    private void FeedAlong(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < pen?.Animals.Count; i++)
        {
            var animal = pen.Animals[i];
            var left = GameUtil.GetItemCount(pen.Kind.EatSn) - pen.Animals.Count(static other => other.IsWaiting);
            if (!animal.IsHungry || animal.IsWaiting || left <= 0 || !Meets(from, to, animal.Position))
                continue;

            animal.Eat();
            Server.Send(new CSFeedEat { BuildId = pen.ObjectId, AnimalId = i });
            MakeRoom(feeding);
        }
    }

    /// <summary>The finger is at work: nothing shall be in its way.</summary>
    private void MakeRoom(OperationBase? tray)
    {
        hasWorked = true;
        tray?.HideDragItemRootUI();
        buy?.Visible = false;
    }

    private void End()
    {
        if (hasWorked)
            CloseFrame();
        hasWorked = false;
    }

    /// <summary>Whether a stroke passes near a place.</summary>
    private static bool Meets(Vector3 from, Vector3 to, Vector3 place)
    {
        var (start, way) = (new Vector2(from.X, from.Y), new Vector2(to.X - from.X, to.Y - from.Y));
        var point = new Vector2(place.X, place.Y) - start;
        var along = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(point, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(point, way * along) < Reach;
    }
}
