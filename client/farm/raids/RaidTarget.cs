using System.Globalization;
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>One of the three places that a raid can go to, with its owner's portrait over it.</summary>
/// <typeparam name="TSelf">The class itself, as its taps hand it on.</typeparam>
/// <typeparam name="TTarget">How the server tells of a player.</typeparam>
public abstract class RaidTarget<TSelf, TTarget> : GameUIComponent
    where TSelf : RaidTarget<TSelf, TTarget>
    where TTarget : class
{
    protected GameUIComponent? uiTweenRoot, uiHeadInfo;
    protected GameImage? imgFlag, imgIcon;
    protected GameLabel? lbName;

    private TTarget? _dInfo;

    /// <summary>It has been tapped while taps count.</summary>
    public Action<TSelf>? OnActCick;

    public bool IsCanClick { get; set; }

    /// <summary>0 in the middle, 1 on the left, 2 on the right.</summary>
    public int IndexNum { get; set; }

    /// <summary>Whose it is.</summary>
    public TTarget? Dinfo
    {
        get => _dInfo;
        set => updateinfo(_dInfo = value);
    }

    /// <summary>Whether the owner is shown.</summary>
    public bool IsVisibleShip
    {
        set => uiHeadInfo?.Visible = value;
    }

    /// <summary>Stands ready as the target that the server has offered for its place; hides if there is none.</summary>
    public void Offer(List<TTarget>? targets)
    {
        Dinfo = targets?.ElementAtOrDefault(IndexNum);
        if (Dinfo is not null)
            ResetPosition();
        Visible = Dinfo is not null;
        IsCanClick = Dinfo is not null;
    }

    public void updateinfo(TTarget? target)
    {
        if (target is null)
            return;

        var owner = Read(target);
        IsVisibleShip = true;
        imgFlag?.Sprite = ConfState.Get(owner.Nation)?.Icon ?? "";
        HeadMod.Instance.GetPlayerHead(owner.Portrait, owner.Id.ToString(CultureInfo.InvariantCulture), owner.PictureUrl, imgIcon);
        lbName?.Text = AdvancedText.Escape(owner.Name);
    }

    public virtual void ResetPosition() => uiTweenRoot?.sceneObject!.Transform.LocalPosition = Vector3.Zero;

    public override void OnHide()
    {
        base.OnHide();
        IsCanClick = false;
    }

    protected override void OnInit()
    {
        base.OnInit();
        AddClickCallBack(onActClick);
    }

    protected abstract (long Id, string Name, int Nation, int Portrait, string PictureUrl) Read(TTarget target);

    private void onActClick(SceneObject sender)
    {
        if (IsCanClick)
            OnActCick?.Invoke((TSelf)this);
    }
}
