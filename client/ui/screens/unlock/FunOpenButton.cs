namespace BrixGame;

/// <summary>A button to a feature that the player may have yet to unlock. Until then it is hidden, or tells when it will work.</summary>
[ForScripts]
public class FunOpenButton : GameButton
{
    private ConfFunOpen? mConfFunOpen;

    /// <summary>The feature; -1 for a button that always works.</summary>
    public int FunOpenId { get; private set; } = -1;

    public bool isOpen { get; private set; } = true;

    public ConfFunOpen? ConfFunOpen => mConfFunOpen ??= ConfFunOpen.Get(FunOpenId);

    public override bool Visible
    {
        get => base.Visible;
        set => base.Visible = value && (CheckOpen() || TellsWhenClosed);
    }

    private bool TellsWhenClosed => ConfFunOpen?.TypeHinting is 1 or 3;

    public override void OnClick()
    {
        if (CheckOpen())
            base.OnClick();
        else if (TellsWhenClosed)
            GameUtil.ShowFunOpenTips(ConfFunOpen!.TypeHinting, "");
    }

    /// <summary>Follows a change of what is unlocked.</summary>
    public void ReCheckOpenState()
    {
        if (FunOpenId < 0 || isOpen == FunOpenMod.IsOpen(FunOpenId))
            return;

        isOpen = !isOpen;
        if (isOpen || !TellsWhenClosed)
            Visible = isOpen;
    }

    public override void Dispose()
    {
        base.Dispose();
        FunOpenMod.Remove(this);
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        FunOpenMod.Add(this);
        ReCheckOpenState();
    }

    protected override void OnInit()
    {
        base.OnInit();
        FunOpenMod.Add(this);
        if (GetComponent<CheckFuncOpen>() is not { } marker)
            return;

        FunOpenId = marker.Sn;
        isOpen = FunOpenMod.IsOpen(FunOpenId);
        if (isOpen)
            Visible = true;
        else if (ConfFunOpen?.TypeHinting == 2)
            Visible = false;
    }

    private bool CheckOpen() => isOpen |= FunOpenMod.IsOpen(FunOpenId);
}
