namespace BrixGame;

/// <summary>A panel that slides open and shut: its template has a tween of the position for each way.</summary>
[ForScripts]
public class GamePanelExpander : GameUIComponent
{
    private TweenPosition? expandAnim, collapseAnim;
    private bool initialized;

    public bool Expanded { get; set; }

    /// <summary>Tells the two tweens apart; set it once.</summary>
    public PanelExpandDirection Direction
    {
        set
        {
            if (initialized)
                return;
            initialized = true;
            if (sceneObject!.GetAll<TweenPosition>() is not [var first, var second, ..])
                return;
            var opensFirst = value switch
            {
                PanelExpandDirection.Left => first.from.X >= second.from.X,
                PanelExpandDirection.Right => first.from.X < second.from.X,
                PanelExpandDirection.Up => first.from.Y < second.from.Y,
                _ => first.from.Y >= second.from.Y,
            };
            (expandAnim, collapseAnim) = opensFirst ? (first, second) : (second, first);
            Expanded = Widget!.AnchoredPosition3D != expandAnim.from;
        }
    }

    public void Expand() => Play(expandAnim, expanded: true);

    public void Collapse() => Play(collapseAnim, expanded: false);

    public void Toggle()
    {
        if (Expanded)
            Collapse();
        else
            Expand();
    }

    private void Play(TweenPosition? way, bool expanded)
    {
        Expanded = expanded;
        // The two ways move the same thing.
        expandAnim?.Enabled = false;
        collapseAnim?.Enabled = false;
        AnimUtil.ResetAndPlayForward(way);
    }
}
