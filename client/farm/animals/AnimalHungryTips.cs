/*
 * Shows an icon in a bubble at a place in the widget and plays its coming and going. OnInit must
 * run first, since it finds the images, the tweens and the two tween groups that the other methods
 * use; whatever is still null they skip silently. Playing a tween does not touch visibility, which
 * SetShow and SetHide change separately.
 */
using System.Numerics;

namespace BrixGame;

/// <summary>A bubble over an animal that wants something.</summary>
[ForScripts]
public class AnimalHungryTips : GameUIComponent
{
    /// <summary>Seconds by which the bubble's two movements change their order when it goes.</summary>
    private const float Stagger = 0.5f;

    /// <summary>The bubble rises to its place from there.</summary>
    private static readonly Vector3 below = new(-50, -50, 0);

    private GameImage? TipsIcon, BackGround;
    private TweenGroup? tweenGroupOne, tweenGroupTwo;
    private TweenPosition? tweenPosition;

    public void SetShowTipsIcon(string icon) => TipsIcon?.Sprite = icon;

    public void SetShow() => Show(true);

    public void SetHide() => Show(false);

    public void PlayShowTips()
    {
        Play(tweenGroupOne);
        Play(tweenGroupTwo);

        static void Play(TweenGroup? group)
        {
            group?.ResetData();
            group?.ResetAndPlayForward();
        }
    }

    public void PlayHideTips()
    {
        PlayBack(tweenGroupOne, Stagger);
        PlayBack(tweenGroupTwo, -Stagger);

        static void PlayBack(TweenGroup? group, float delay)
        {
            group?.ResetData();
            group?.ResetAndPlayReverseByDelay(delay);
        }
    }

    /// <summary>Where the bubble is in the widget.</summary>
    public void SetPosition(float x, float y)
    {
        BackGround?.UIPosition = new Vector2(x, y);
        var place = new Vector3(x, y, 0);
        // The movement ends at the place itself: for x = 100 and y = 200 it runs from (50, 150) to
        // (100, 200).
        tweenPosition?.from = place + below;
        tweenPosition?.to = place;
    }

    protected override void OnInit()
    {
        base.OnInit();
        TipsIcon = Make<GameImage>("BackGround:Image");
        BackGround = Make<GameImage>("BackGround");
        // Without the bubble's scene object there is nothing to search for tweens, so the groups
        // stay null and playing does nothing.
        if (BackGround is not { sceneObject: { } bubble })
            return;

        tweenGroupOne = Take(0);
        tweenGroupTwo = Take(1);
        tweenPosition = BackGround.GetComponent<TweenPosition>();

        TweenGroup? Take(int number)
        {
            var group = BrixGUITools.GetTweenGroupByIndex(bubble, number);
            group.CacheTweensDelayTime();
            // A group without tweens is kept as null, so that the play methods pass over it.
            return group.Tweens.Count > 0 ? group : null;
        }
    }

    private void Show(bool visible)
    {
        // Visible is set only on a real change, so repeated calls cost nothing more.
        if (CachedVisible != visible)
            Visible = visible;
    }
}
