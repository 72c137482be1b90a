/*
 * Plays the ship's clips: it sails in a loop, and a hit plays once before the sailing resumes. The
 * load handler is held only between OnShow and OnHide, so a model arriving in that time sails at
 * once.
 */
using Stage;

namespace BrixGame;

/// <summary>Another player's cargo ship, out at sea.</summary>
public class PetShipModelAn : GameUIModel
{
    private const string Sailing = "fly";

    public void PlayFly() => PlayAni(Sailing, WrapMode.Loop, true);

    public void PlayHit() => PlayAni("hit", Sailing, WrapMode.Once, WrapMode.Loop, true);

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        OnActOnLoadResEnd += PlayFly;
    }

    public override void OnHide()
    {
        base.OnHide();
        OnActOnLoadResEnd -= PlayFly;
    }

    protected override void OnInit()
    {
        base.OnInit();
        TemplateName = "0710-chuanbo";
    }

    private void PlayFly(GameUIModel model) => PlayFly();
}
