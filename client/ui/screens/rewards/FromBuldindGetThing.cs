using System.Numerics;

namespace BrixGame;

/// <summary>An item that flies from where the player has earned it to its place on the screen.</summary>
public class FromBuldindGetThing : GameUIComponent
{
    private GameImage? _Image, ExtraImage;
    private GameLabel? ShowCount;
    private TweenGroup? tweenGroup;
    private TweenPath? tweenPath;
    private TweenScale? twwenScale;

    /// <summary>Starts the flight after that many seconds.</summary>
    public virtual void PlayTween(float delay) => tweenGroup?.ResetAndPlayForwardByDelay(Math.Max(0, delay));

    /// <param name="path">Points on the canvas, from its lower left corner; their depth does not count.</param>
    public virtual void SetShowInfo(Vector3[] path, ItemFlyConfig config)
    {
        _Image?.Sprite = config.IconSprite;
        ExtraImage?.Visible = config.isExtra;
        ShowCount?.Visible = config.Count != 0;
        if (config.Count != 0)
            ShowCount?.Text = config.Count > 0 ? $"+{config.Count}" : $"{config.Count}";

        if (twwenScale is not null)
            SetScaling(twwenScale, config.isExtra);

        tweenPath?.movePath = [.. path.Select(static point => point with { Z = 0 })];
        tweenPath?.RestPath();
    }

    /// <summary>Sets what is called when the item has arrived.</summary>
    public virtual void SetPlayEndAction(Action action) => tweenGroup?.TweenPlayEndAction = action;

    protected override void OnInit()
    {
        base.OnInit();
        _Image = Make<GameImage>("ExpAdd");
        ExtraImage = Make<GameImage>("ExpAdd:Image");
        ShowCount = Make<GameLabel>("ExpAdd:Text");
        if (_Image is null)
            return;

        tweenGroup = BrixGUITools.GetTweenGroupByIndex(_Image.sceneObject!, 0);
        tweenGroup.CacheTweensDelayTime();
        tweenPath = _Image.GetComponent<TweenPath>();
        twwenScale = _Image.GetComponent<TweenScale>();
    }

    private void SetScaling(TweenScale scaling, bool isOn)
    {
        scaling.Enabled = isOn;
        tweenGroup!.Tweens.Remove(scaling);
        if (isOn)
            tweenGroup.Tweens.Add(scaling);
        else
            scaling.value = scaling.to;
    }
}
