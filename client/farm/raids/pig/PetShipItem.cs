/*
 * Stages a ship that the pig can aim at: its model, its four effects and its movements. OnShow
 * sets a loaded model sailing or asks for it after a delay; OnHide cancels the delays and hides
 * the effects. Two movements are kept apart: PlayTween slides the UI root, while FlyTo moves and
 * enlarges the model itself until FlyBack returns it. PetPigUILogic calls these as a shot is
 * aimed, hits and ends.
 */
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>A ship that the pig can be shot at, with all that can happen to it.</summary>
public class PetShipItem : RaidTarget<PetShipItem, DShipStealInfo>
{
    private const float LoadDelay = 0.5f, OrderDelay = 3, SlideTime = 0.8f, PrizeTime = 0.5f, PrizeSize = 1.5f;

    /// <summary>How far above the ship its effects are drawn.</summary>
    private const int EffectOrder = 10;

    private readonly Timeouts timers = new(canPause: false);
    private PetShipModelAn? shipAn;
    private GameUIEffect? effectSelect, effectHitBomb, effectHitSmoking, effectShield;
    private TweenPosition? twPosition;
    /// <summary>
    /// Set at the first request and not reset, so that showing the item again before the model has
    /// arrived does not load it twice.
    /// </summary>
    private bool isLoading;

    public SceneObject? Actor => shipAn?.Actor;

    public GameUIModel? UIModelComponent => shipAn;

    /// <summary>
    /// Until the model is there, the canvas's order stands in, or 0 without a canvas. The result
    /// can therefore change once the ship has loaded.
    /// </summary>
    public int MaxSortingOrder => Actor ? shipAn!.MaxSortingOrder : LogicHandler?.Canvas?.SortingOrder ?? 0;

    private GameUIEffect?[] Effects => [effectSelect, effectHitBomb, effectHitSmoking, effectShield];

    public void ShowEffectSelect(bool show) => Show(effectSelect, show);

    public void ShowEffectHitBomb(bool show) => Show(effectHitBomb, show);

    public void ShowEffectHitSmoking(bool show) => Show(effectHitSmoking, show);

    public void ShowEffectHitShield(bool show) => Show(effectShield, show);

    public void PlayHit() => shipAn?.PlayHit();

    public void setEffectRenderQueue()
    {
        foreach (var effect in Effects)
            effect?.SetScale(1, MaxSortingOrder + EffectOrder);
    }

    /// <summary>Slides sideways.</summary>
    public void PlayTween(float x)
    {
        if (twPosition is null)
            return;

        // Local, because the slide starts at the root's own zero: an x of -720 ends at (-720, 0,
        // 0) after 0.8 seconds.
        twPosition.worldSpace = false;
        Play(twPosition, Vector3.Zero, new Vector3(x, 0, 0), SlideTime);
    }

    public override void ResetPosition()
    {
        // Stopped first, since a slide still running would move the root away again after the
        // reset.
        twPosition?.Enabled = false;
        base.ResetPosition();
    }

    /// <summary>The ship flies to a place in the world and grows, drawn in that order.</summary>
    public void FlyTo(Vector3 destination, int sortingOrder)
    {
        if (Actor is not { } ship)
            return;

        shipAn!.NewSortingOrder = sortingOrder;
        // Tweens left by an earlier flight are used again, so repeated flights do not pile up
        // components on the ship.
        var (way, growth) = (ship.GetOrAdd<TweenPosition>(), ship.GetOrAdd<TweenScale>());
        (way.worldSpace, growth.easeType) = (true, EaseType.easeInOutBack);
        Play(way, ship.Transform.Position, destination, PrizeTime);
        Play(growth, Vector3.One, new Vector3(PrizeSize), PrizeTime);
    }

    /// <summary>The ship is back in its place, as large as it was.</summary>
    public void FlyBack()
    {
        if (Actor is not { } ship)
            return;

        // Both tweens stop before place and size are restored; a running one would overwrite them.
        ship.Get<TweenPosition>()?.Enabled = false;
        ship.Get<TweenScale>()?.Enabled = false;
        (shipAn!.LocalPosition, shipAn.Scale) = (Vector3.Zero, Vector3.One);
        shipAn.RegainSortingOrder();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        if (Actor)
            shipAn!.PlayFly();
        else
            timers.After(LoadDelay, LoadShip);
        // Repeats the ordering done in OnInit, because a model that has loaded meanwhile brings
        // its own sorting order.
        timers.After(OrderDelay, setEffectRenderQueue);
        HideEffects();
    }

    public override void OnHide()
    {
        base.OnHide();
        // Also drops a load that is still pending, so a ship hidden within the first half second
        // is not requested.
        timers.Cancel();
        HideEffects();
    }

    public override void Dispose()
    {
        timers.Cancel();
        base.Dispose();
        (effectSelect, effectHitBomb, effectHitSmoking, effectShield) = (null, null, null, null);
    }

    protected override void OnInit()
    {
        base.OnInit();
        uiTweenRoot = Make<GameUIComponent>("tweenRoot");
        uiHeadInfo = Make<GameUIComponent>("tweenRoot:Image");
        imgFlag = Make<GameImage>("tweenRoot:Image:bg:flag");
        imgIcon = Make<GameImage>("tweenRoot:Image:HeadImage");
        lbName = Make<GameLabel>("tweenRoot:Image:HeadImage:Name");
        lbName?.Text = "";
        shipAn = Make<PetShipModelAn>("tweenRoot:3DRoot");
        effectSelect = MakeEffect("e_0710_chuanbo_miaozhun");
        effectHitBomb = MakeEffect("e_0710_chuanbo_baozha");
        effectHitSmoking = MakeEffect("e_0710_chuanbo_maoyan");
        effectShield = MakeEffect("e_0710_chuanbo_hudun");
        // A quick player aims before the effects have been put in order.
        setEffectRenderQueue();
        twPosition = uiTweenRoot?.sceneObject!.GetOrAdd<TweenPosition>();
        twPosition?.Enabled = false;
    }

    protected override (long Id, string Name, int Nation, int Portrait, string PictureUrl) Read(DShipStealInfo target) =>
        (target.HumanID, target.HumanName, target.NationFlag, target.ModSn, target.FacebookUrl);

    /// <summary>The four share one object, so each is switched by itself.</summary>
    private static void Show(GameUIEffect? effect, bool show)
    {
        // A request made before the effect has loaded is dropped, not remembered.
        if (effect?.Actor is null)
            return;

        effect.EffectVisible = show;
        // Begins again from the start, so a second hit shows the whole effect.
        if (show)
            effect.ReStart();
    }

    private static void Play(ValueTween<Vector3> tween, Vector3 from, Vector3 to, float seconds)
    {
        (tween.from, tween.to, tween.duration) = (from, to, seconds);
        tween.ResetData();
        tween.ResetToBeginning();
        tween.PlayForward();
    }

    private GameUIEffect? MakeEffect(string template)
    {
        var effect = Make<GameUIEffect>("tweenRoot:effects");
        // Hidden on arrival, as a template may finish loading long after HideEffects has run.
        effect?.Loadback = static loaded => loaded.EffectVisible = false;
        effect?.TemplateName = template;
        return effect;
    }

    private void LoadShip()
    {
        if (!isLoading)
            shipAn?.Load();
        isLoading = true;
    }

    private void HideEffects()
    {
        foreach (var effect in Effects)
            Show(effect, false);
    }
}
