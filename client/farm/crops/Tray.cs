using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Lets the tray of a panel pop up, pulse when it is asked for again, and shrink away.</summary>
internal sealed class Tray
{
    private static readonly Vector3 small = new(0.7f), large = new(1.2f);

    private readonly OperationBase panel;
    private readonly TweenScale scaling;
    private readonly EventDelegate hidden;
    private bool isHiding;

    public Tray(OperationBase panel)
    {
        this.panel = panel;
        scaling = panel.DragItemRoot!.sceneObject!.GetOrAdd<TweenScale>();
        scaling.Enabled = false;
        hidden = new EventDelegate(RealHide) { oneShot = true };
    }

    /// <summary>Whether the player sees the tray and may go on to do so.</summary>
    public bool IsShown => panel.Visible && !isHiding && !panel.IsInDragItemRootHide;

    public void Show()
    {
        if (IsShown)
        {
            Play(Vector3.One, large, AnimationCurveUtil.PingPong);
            return;
        }

        isHiding = false;
        scaling.RemoveOnFinished(hidden);
        panel.ShowDragItemRootUI();
        panel.Visible = true;
        Play(small, Vector3.One, AnimationCurveUtil.Line);
    }

    /// <param name="animated">Otherwise only the tray goes out of sight, and the panel with the drag that is going on.</param>
    public void Hide(bool animated)
    {
        if (!panel.CachedVisible)
            return;

        if (!animated)
        {
            panel.HideDragItemRootUI();
            return;
        }

        if (isHiding)
            return;

        isHiding = true;
        scaling.SetOnFinished(hidden);
        Play(Vector3.One, small, AnimationCurveUtil.Line);
    }

    private void Play(Vector3 from, Vector3 to, Curve curve)
    {
        (scaling.from, scaling.to, scaling.animationCurve) = (from, to, curve);
        scaling.duration = GameConst.MenuTweenAniTime;
        scaling.ResetToBeginning();
        scaling.PlayForward();
    }

    private void RealHide()
    {
        if (!isHiding)
            return;

        isHiding = false;
        // A hidden panel would not hear how a drag ends.
        panel.InterruptDragEnd();
        panel.Visible = false;
        // Nor would a seed hear that the finger lets go which makes it tell about itself.
        Events.UITips.HideItemTips.SafeInvoke();
    }
}
