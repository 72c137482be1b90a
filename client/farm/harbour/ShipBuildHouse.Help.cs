/*
 * Builds the bubble under the building's model when its sprite arrives, keeps it hidden at first,
 * and after HelpDelay shows it if the neighbour's flag asks for that. Making, showing and removing
 * share the bubble's object, renderer and tween, which are null until it is made and again after
 * it is removed.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <content>The bubble by which a visitor sees that the owner needs help with the cargo.</content>
public partial class ShipBuildHouse
{
    private const string HelpSprite = "chuanyun-17.png", HelpName = "船运帮助";
    private const float HelpDelay = 1, HelpPulse = 0.5f;

    private static readonly Vector3 HelpPlace = new(-0.2f, 0.35f, -0.1f);

    private readonly Timeouts helpTimer = new(canPause: false);
    private SceneObject? goShipHelp;
    private SpriteRenderer? shipHelpSpriteRenderer;
    private TweenScale? tweenScale;

    /// <summary>Whether the bubble was last asked to show.</summary>
    public bool isShowShipHelp { get; private set; }

    public void showShipHelpAni(bool show)
    {
        // Without a bubble the request is dropped, and isShowShipHelp keeps its value.
        if (!goShipHelp)
            return;

        isShowShipHelp = show;
        goShipHelp!.SetActive(show);
        if (show)
            tweenScale!.PlayForward();
    }

    private void MakeHelpBubble(string name, StageObject? thing)
    {
        if (IsDisposed || !DisplayObj)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
            return;
        }

        goShipHelp ??= new SceneObject(HelpName);
        goShipHelp.SetActive(false);
        goShipHelp.Transform.SetParent(DisplayObj!.Transform, keepWorld: false);
        (goShipHelp.Transform.LocalPosition, goShipHelp.Transform.LocalScale) = (HelpPlace, Vector3.One);

        // The bubble is reused on a repeated call, so its earlier sprite goes back before the new
        // one replaces it.
        ReleaseHelpSprite();
        shipHelpSpriteRenderer = goShipHelp.GetOrAdd<SpriteRenderer>();
        shipHelpSpriteRenderer.Sprite = thing as Sprite;

        tweenScale = goShipHelp.GetOrAdd<TweenScale>();
        (tweenScale.from, tweenScale.to) = (Vector3.One, new Vector3(1.2f));
        (tweenScale.duration, tweenScale.style, tweenScale.Enabled) = (HelpPulse, UITweener.Style.PingPong, false);
        // The flag is read when the timer fires, not when it is set.
        helpTimer.After(HelpDelay, () => showShipHelpAni(PlayerInfo.Instance.NeighIsNeedShipHelp));
    }

    private void RemoveHelpBubble()
    {
        helpTimer.Cancel();
        // Must run while the bubble still exists, or isShowShipHelp would stay as it was.
        showShipHelpAni(false);
        ReleaseHelpSprite();
        StageObject.Destroy(goShipHelp);
        (goShipHelp, shipHelpSpriteRenderer, tweenScale) = (null, null, null);
    }

    /// <summary>
    /// Leaves the sprite in the renderer, so a second call would release it again; both callers
    /// replace or drop it soon afterwards.
    /// </summary>
    private void ReleaseHelpSprite()
    {
        if (shipHelpSpriteRenderer?.Sprite is { } sprite)
            DisplayObjCacheMgr.Instance.ReleaseAsset(HelpSprite, sprite);
    }
}
