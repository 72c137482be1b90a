using Stage;

namespace BrixGame;

/// <summary>Lets an animation follow the tween's easing: faster where it is steep.</summary>
[ForScripts]
public class TweenAniClipSpeed : UITweener
{
    /// <summary>The speed at rest, and what a steep easing adds to it.</summary>
    public float from, to;

    private ClipState? state;
    private float lastFactor = -1, lastMFactor = -1;

    public string AniClipName
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            state = null;
        }
    } = "";

    private ClipState? State => state ??= Get<ClipPlayer>()?[AniClipName];

    protected override void OnUpdate(float factor, bool isFinished)
    {
        var (eased, even) = (factor - lastFactor, tweenFactor - lastMFactor);
        (lastFactor, lastMFactor) = (factor, tweenFactor);
        State?.Speed = even > 0 && eased > even ? from + to * (eased / even) : 1;
    }
}
