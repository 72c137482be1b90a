using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The pig with the rocket on its back.</summary>
public class PetModelAn : GameUIModel, IPetPigAnPlay
{
    private const string Flame = "e_0206_chongwuzhu_huoyan";
    private const string Entering = "chuchang", Waiting = "attack01", Flying = "attack02";

    /// <summary>How far above the pig its flame is drawn.</summary>
    private const int FlameOrder = 100;

    private readonly List<Vector3> listPath = [];
    private GameUIEffect? effect;

    /// <summary>A flight has ended.</summary>
    public SafeAction<PLAY_TYPE> onActAkTweenFinish;

    /// <summary>The flight that was started last.</summary>
    public PLAY_TYPE CurPlayType { get; set; }

    protected override bool IsNeedTweenPath => true;

    public void playAn(PLAY_TYPE type)
    {
        // The clip comes first: a flight without a path ends at once, and its end may choose another.
        if (type is >= PLAY_TYPE.Appear and <= PLAY_TYPE.Ak_Right_Shield)
            PlayAni(type == PLAY_TYPE.Appear ? Entering : Flying, WrapMode.Loop, true);
        playTweenPath(type);
    }

    /// <summary>Breaks off its flight and waits out of sight.</summary>
    public void Leave()
    {
        tweenPath?.Enabled = false;
        effect?.Visible = false;
        CurPlayType = PLAY_TYPE.Null;
        LocalPosition = new Vector3(-100, -100, 0);
    }

    public override void Dispose()
    {
        tweenPath?.Enabled = false;
        base.Dispose();
        effect = null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        TemplateName = "0208-chongwuxiaozhu-03";
        OnActOnLoadResEnd += MakeFlame;
        Leave();
    }

    private void MakeFlame(GameUIModel model)
    {
        if (effect is not null || Actor is null)
            return;

        effect = Make<GameUIEffect>("effects", Actor);
        effect?.SetScale(1, MaxSortingOrder + FlameOrder);
        effect?.TemplateName = Flame;
        effect?.Visible = false;
    }

    private void playTweenPath(PLAY_TYPE type)
    {
        if (tweenPath is null)
            return;

        effect?.Visible = type > PLAY_TYPE.Appear;
        CurPlayType = type;
        var row = ConfPigAttackPath.Get((int)type);
        TablePath.Read(row?.movePath, listPath);
        tweenPath.worldSpace = true;
        tweenPath.Enabled = false;
        if (listPath.Count > 0)
            tweenPath.Follow(listPath, row!.easeType, row.durationTime, Land, row.delayTime);
        else
            Land();
    }

    private void Land()
    {
        // In the sling, or below the screen's edge.
        LocalPosition = CurPlayType == PLAY_TYPE.Appear ? Vector3.Zero : new Vector3(0, -5, 0);
        if (CurPlayType == PLAY_TYPE.Appear)
            PlayAni(Waiting, WrapMode.Loop, true);
        onActAkTweenFinish.SafeInvoke(CurPlayType);
    }
}
