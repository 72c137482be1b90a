using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>A pen with its animals. A bubble over it tells what they give or want.</summary>
public sealed class Pen(ConfBuildingBasics conf) : Building(conf)
{
    private const string Bubble = "Head-AnimalHungryTips";

    private readonly List<PenAnimal> animals = [];
    private AnimalHungryTips? bubble;
    private bool isBubbleComing, isGone;
    private string wish = "";

    public ConfFeed Kind { get; } = ConfFeed.Get(conf.sn)!;

    public ConfAnimalType Animal { get; } = ConfAnimalType.Get(ConfFeed.Get(conf.sn)!.AnimalSn)!;

    public IReadOnlyList<PenAnimal> Animals => animals;

    public override bool NeedUpdate { get => true; set { } }

    public bool HasReady => animals.Exists(static animal => animal.IsReady);

    public bool HasHungry => animals.Exists(static animal => animal.IsHungry);

    /// <summary>Puts an animal in, or tells how it is now.</summary>
    public void Show(DFeedInfo info)
    {
        if (info.AnimalId < animals.Count)
            animals[info.AnimalId].Apply(info);
        else
            animals.Add(new PenAnimal(Animal, info));
    }

    public override void Update()
    {
        foreach (var animal in animals)
            animal.Live(Position);
        Wish(HasReady ? Kind.GrowIcon : HasHungry && GameUtil.GetItemCount(Kind.EatSn) > 0 ? GameUtil.GetItemIcon(Kind.EatSn) : "");
    }

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (CheckBuildingValid())
            PenUI.Show(this);
    }

    public override void Dispose()
    {
        isGone = true;
        ReleaseBubble();
        foreach (var animal in animals)
            animal.Dispose();
        animals.Clear();
        base.Dispose();
    }

    private void Wish(string icon)
    {
        if (icon == wish || !DisplayObj)
            return;

        wish = icon;
        if (icon.Length == 0)
            ReleaseBubble();
        else if (bubble is not null)
            bubble.SetShowTipsIcon(icon);
        else if (Functions.UI.GetHeadUI.SafeInvoke(typeof(AnimalHungryTips)) is AnimalHungryTips free)
            Hang(free);
        else if (!isBubbleComing)
        {
            isBubbleComing = true;
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(Bubble, Receive);
        }
    }

    private void Receive(string name, StageObject? thing)
    {
        isBubbleComing = false;
        if (isGone || wish.Length == 0 || thing is not SceneObject widget)
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
        else
            Hang(GameUIComponent.Make<AnimalHungryTips>(widget, null, null)!);
    }

    private void Hang(AnimalHungryTips widget)
    {
        bubble = widget;
        Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
        {
            ActorID = ObjectId,
            BindPoint = DisplayObj!.Transform,
            TemplateType = typeof(AnimalHungryTips),
            UiCommpoent = widget,
            HeadLayer = HeadLayer.Low,
            canRayCast = true,
        });
        widget.AddClickCallBack(Answer);
        widget.SetShowTipsIcon(wish);
        widget.SetShow();
        widget.PlayShowTips();
    }

    private void Answer(SceneObject sender)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        ClickBuilding();
    }

    private void ReleaseBubble()
    {
        bubble?.RemoveClickCallBack(Answer);
        if (bubble is not null)
            Functions.UI.FreeHeadUIComponent.SafeInvoke(ObjectId, bubble);
        bubble = null;
    }
}
