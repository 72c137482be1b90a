/*
 * Holds a state that a click flips, and keeps it in step with an optional group. Changes go
 * through Set, which may refuse to switch off the group's last one, then switches off the others,
 * fades the checkmark and tells Changed. OnEnable enters the toggle in the group's Members and
 * OnDisable takes it out.
 */
namespace Stage;

/// <summary>A switch that a tap turns on and off; in a group only one is on.</summary>
public sealed class Toggle : Control, IClickHandler
{
    private bool isOn;

    public bool IsOn { get => isOn; set => Set(value, tell: true); }

    /// <summary>What is shown while the toggle is on.</summary>
    public Graphic? Checkmark
    {
        get;
        set
        {
            field = value;
            ShowCheckmark();
        }
    }

    public ToggleGroup? Group
    {
        get;
        set
        {
            if (field == value)
                return;
            field?.Members.Remove(this);
            field = value;
            if (IsActive)
                Join();
        }
    }

    [NoTemplate]
    public Listeners<bool> Changed { get; } = new();

    public void SetSilently(bool on) => Set(on, tell: false);

    public void OnClick(PointerEvent e)
    {
        if (CanInteract)
            IsOn = !IsOn;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Join();
        ShowCheckmark();
    }

    protected internal override void OnDisable()
    {
        Group?.Members.Remove(this);
        base.OnDisable();
    }

    private void Join()
    {
        if (Group is not { } group)
            return;
        if (!group.Members.Contains(this))
            group.Members.Add(this);
        // A toggle that joins while on replaces the one that was on.
        if (isOn)
            group.SwitchOffOthers(this, tell: true);
    }

    private void Set(bool on, bool tell)
    {
        if (isOn == on)
            return;
        // While inactive, the toggle ignores its group and can be switched off even if no other is
        // on.
        var group = IsActive ? Group : null;
        // The last one that is on cannot be switched off, only replaced.
        if (!on && group is { AllowsNone: false } && !group.IsAnotherOn(this))
            return;
        // Must be stored before the others are switched off: each of them asks IsAnotherOn in its
        // own Set, and would refuse if this one did not yet count as on.
        isOn = on;
        if (on)
            group?.SwitchOffOthers(this, tell);
        ShowCheckmark();
        if (tell)
            Changed.Invoke(this, on);
    }

    private void ShowCheckmark()
    {
        // Zero seconds set the tint at once while inactive.
        if (Checkmark is { IsDestroyed: false } mark)
            TintFades.Start(mark, isOn ? Color.White : Color.White with { A = 0 }, IsActive ? 0.1f : 0);
    }
}
