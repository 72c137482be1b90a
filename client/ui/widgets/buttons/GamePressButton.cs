using Stage;

namespace BrixGame;

/// <summary>A button that goes on acting while it is held.</summary>
[ForScripts]
public class GamePressButton : GameButton
{
    /// <summary>Seconds before a press repeats.</summary>
    private const float HoldTime = 0.5f;

    /// <summary>Called with the seconds for which the button has been repeating; 0 for a tap.</summary>
    public Action<float>? callback;

    private double pressingTime;
    private float during, interval = 0.1f;
    private bool pressing;

    private bool CanPress => sceneObject is { ActiveInHierarchy: true } && button is not { CanInteract: false };

    /// <param name="interval">Seconds from one call to the next, for all callbacks.</param>
    public void AddCallback(Action<float> callback, float interval)
    {
        this.callback += callback;
        this.interval = interval;
    }

    public void Reset() => pressing = false;

    public override void OnHide()
    {
        base.OnHide();
        pressing = false;
    }

    public override void OnUpdate()
    {
        // Whoever holds it while it is switched off or out of sight has to press it anew.
        pressing = pressing && CanPress;
        var held = Time.Now - pressingTime - HoldTime;
        if (!pressing || held <= 0)
            return;
        if (during < interval)
        {
            during += Time.Delta;
            return;
        }

        during = 0;
        callback?.Invoke((float)held);
    }

    protected override void OnInit()
    {
        base.OnInit();
        AddClickCallBack(Tap);
        AddOnPointerExit(Release);
        AddPressDownCallBack(Press);
        AddPressUpCallBack(Release);
    }

    private void Tap(SceneObject go) => callback?.Invoke(0);

    private void Press(SceneObject go) => (pressing, pressingTime) = (CanPress, Time.Now);

    private void Release(SceneObject go) => pressing = false;
}
