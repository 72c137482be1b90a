using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A bubble over something on the farm: a picture of what it gives or wants. A tap on it is one on the building.</summary>
/// <remarks>
/// They leave the farm in sight. Where several of a kind stand together, one tells it for all: the next has its bubble when that one
/// has gone or is out of sight. From afar they are smaller.
/// </remarks>
/// <param name="thing">The building itself, or somebody who lives there.</param>
/// <param name="height">How far above its place the bubble stands, in canvas units.</param>
/// <param name="size">As a share of the usual one.</param>
public sealed class Bubble(Building building, MapBaseEntity thing, float height, float size)
{
    private const string Template = "Head-AnimalHungryTips";

    /// <summary>Seconds in which a bubble bursts.</summary>
    private const float Farewell = 0.9f;

    /// <summary>How near those are for which one is enough, as a share of half the view's height.</summary>
    private const float Reach = 0.6f;

    private const float PixelsPerUnit = 100;

    /// <summary>The earliest first.</summary>
    private static readonly List<Bubble> standing = [];

    private AnimalHungryTips? widget;
    private bool isComing, isGone, isSeen;
    private string shown = "";
    private float scale;

    public Bubble(Building building) : this(building, building, 112, 1)
    {
    }

    private ConfBuildingBasics? Kind => building.Conf;

    private Vector2 Place => new(building.Position.X, building.Position.Y + size * height / PixelsPerUnit);

    /// <summary>To be called every frame.</summary>
    /// <param name="icon">None if empty.</param>
    public void Show(string icon)
    {
        isSeen = FarmView.Shows(Place);
        if (icon.Length > 0 && IsToldNearby(icon))
            icon = "";
        if (icon != shown && thing.DisplayObj)
            Change(icon);
        Fit();
    }

    /// <summary>What it belongs to leaves the farm.</summary>
    public void Dispose()
    {
        isGone = true;
        standing.Remove(this);
        if (Take() is { } last)
            Free(last);
    }

    private bool IsToldNearby(string icon)
    {
        var isEarlier = true;
        foreach (var other in standing)
        {
            if (other == this)
                isEarlier = false;
            // Those in sight come first, so that none of them bursts when the view moves back.
            else if ((other.isSeen == isSeen ? isEarlier : other.isSeen)
                && other.shown == icon && other.Kind == Kind && Vector2.Distance(other.Place, Place) < Reach * FarmView.HalfHeight)
                return true;
        }

        return false;
    }

    private void Change(string icon)
    {
        shown = icon;
        standing.Remove(this);
        if (icon.Length == 0)
        {
            Leave();
            return;
        }

        standing.Add(this);
        if (widget is not null)
            widget.SetShowTipsIcon(icon);
        else if (Functions.UI.GetHeadUI.SafeInvoke(typeof(AnimalHungryTips)) is AnimalHungryTips free)
            Hang(free);
        else if (!isComing)
        {
            isComing = true;
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(Template, Receive);
        }
    }

    private void Fit()
    {
        if (widget is null)
            return;

        var fitting = size * Math.Min(1, GameConst.CamerOrthographicSize / FarmView.HalfHeight);
        if (fitting == scale)
            return;

        scale = fitting;
        widget.SetScale(new Vector3(scale));
    }

    private void Receive(string name, StageObject? loaded)
    {
        isComing = false;
        if (isGone || shown.Length == 0 || loaded is not SceneObject bubble)
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, loaded);
        else
            Hang(GameUIComponent.Make<AnimalHungryTips>(bubble, null, null)!);
    }

    private void Hang(AnimalHungryTips free)
    {
        widget = free;
        Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
        {
            ActorID = building.ObjectId,
            BindPoint = thing.DisplayObj!.Transform,
            TemplateType = typeof(AnimalHungryTips),
            UiCommpoent = widget,
            HeadLayer = HeadLayer.Low,
            canRayCast = true,
        });
        widget.AddClickCallBack(Answer);
        widget.SetShowTipsIcon(shown);
        widget.SetPosition(0, height);
        scale = 0;
        Fit();
        widget.SetShow();
        widget.PlayShowTips();
    }

    private void Answer(SceneObject sender)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        building.ClickBuilding();
    }

    private void Leave()
    {
        if (Take() is not { } last)
            return;

        last.PlayHideTips();
        TimerMod.SetTimeout(() => Free(last), Farewell);
    }

    private AnimalHungryTips? Take()
    {
        var last = widget;
        widget = null;
        last?.RemoveClickCallBack(Answer);
        return last;
    }

    private void Free(AnimalHungryTips last) => Functions.UI.FreeHeadUIComponent.SafeInvoke(building.ObjectId, last);
}
