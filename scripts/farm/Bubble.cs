using Stage;

namespace BrixGame;

/// <summary>A bubble over a building: a picture of what it gives or wants. A tap on it is one on the building.</summary>
public sealed class Bubble(Building building)
{
    private const string Template = "Head-AnimalHungryTips";

    private AnimalHungryTips? widget;
    private bool isComing, isGone;
    private string shown = "";

    /// <param name="icon">None if empty.</param>
    public void Show(string icon)
    {
        if (icon == shown || !building.DisplayObj)
            return;

        shown = icon;
        if (icon.Length == 0)
            Release();
        else if (widget is not null)
            widget.SetShowTipsIcon(icon);
        else if (Functions.UI.GetHeadUI.SafeInvoke(typeof(AnimalHungryTips)) is AnimalHungryTips free)
            Hang(free);
        else if (!isComing)
        {
            isComing = true;
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(Template, Receive);
        }
    }

    /// <summary>The building leaves the farm.</summary>
    public void Dispose()
    {
        isGone = true;
        Release();
    }

    private void Receive(string name, StageObject? thing)
    {
        isComing = false;
        if (isGone || shown.Length == 0 || thing is not SceneObject loaded)
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
        else
            Hang(GameUIComponent.Make<AnimalHungryTips>(loaded, null, null)!);
    }

    private void Hang(AnimalHungryTips free)
    {
        widget = free;
        Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
        {
            ActorID = building.ObjectId,
            BindPoint = building.DisplayObj!.Transform,
            TemplateType = typeof(AnimalHungryTips),
            UiCommpoent = widget,
            HeadLayer = HeadLayer.Low,
            canRayCast = true,
        });
        widget.AddClickCallBack(Answer);
        widget.SetShowTipsIcon(shown);
        widget.SetShow();
        widget.PlayShowTips();
    }

    private void Answer(SceneObject sender)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        building.ClickBuilding();
    }

    private void Release()
    {
        if (widget is null)
            return;

        widget.RemoveClickCallBack(Answer);
        Functions.UI.FreeHeadUIComponent.SafeInvoke(building.ObjectId, widget);
        widget = null;
    }
}
