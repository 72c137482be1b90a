/*
 * Binds a farm's parts to the fields that RaidTarget fills, and adds the effect that StealCrop
 * switches on when the dragon arrives.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>A farm that the dragon can fly to.</summary>
public class StealHumanItem : RaidTarget<StealHumanItem, DBuildStealHumanInfo>
{
    private const int EffectOrder = 2200;

    private GameUIComponent? effect;

    /// <summary>Whether its fields are whirled up.</summary>
    public void ShowEffect(bool show) => effect?.Visible = show;

    public override void OnHide()
    {
        base.OnHide();
        // A farm hidden in the middle of a raid must not come back with its effect still on.
        ShowEffect(false);
    }

    protected override void OnInit()
    {
        base.OnInit();
        uiTweenRoot = Make<GameUIComponent>("parent:tweenRoot");
        // Portrait, flag and name lie beneath this part, so hiding it hides them all, while the
        // effect beside it can still show.
        uiHeadInfo = Make<GameUIComponent>("parent:tweenRoot:Image");
        imgIcon = Make<GameImage>("parent:tweenRoot:Image:HeadImage");
        imgFlag = Make<GameImage>("parent:tweenRoot:Image:bg:flag");
        lbName = Make<GameLabel>("parent:tweenRoot:Image:HeadImage:Name");
        effect = Make<GameUIComponent>("parent:tweenRoot:effects");
        foreach (var renderer in effect?.GetComponents<Renderer>() ?? [])
            renderer.SortingOrder = EffectOrder;
    }

    protected override (long Id, string Name, int Nation, int Portrait, string PictureUrl) Read(DBuildStealHumanInfo target) =>
        (target.HumanID, target.HumanName, target.Nation, target.ModSn, target.FacebookUrl);
}
