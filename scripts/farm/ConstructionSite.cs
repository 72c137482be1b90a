using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>A building that is not finished: craftsmen work on it until it can be unwrapped.</summary>
public sealed class ConstructionSite : Building
{
    private readonly DBuildingInfo record;
    private readonly int seconds;
    private bool isWrapped;

    public ConstructionSite(ConfBuildingBasics conf, DBuildingInfo record) : base(conf)
    {
        this.record = record;
        seconds = ConfBuildingLimit?.time ?? 0;
        ChooseLook();
    }

    /// <summary>When the craftsmen leave, by the server's clock.</summary>
    public long DoneAt { get => record.DoneTime; set => record.DoneTime = value; }

    public override bool NeedUpdate { get => true; set { } }

    private float Left => (DoneAt - TimeUtil.GetServerTime()) / 1000f;

    public override void Update()
    {
        if (isWrapped || Left > 0)
            return;

        ChooseLook();
        OnLoad();
    }

    public override void ClickBuilding()
    {
        if (isWrapped)
        {
            GameSoundMod.AddSound("scene_sound_speed_02.wav");
            Server.Send(new CSBuildingDone { Id = ObjectId });
            return;
        }

        Events.MainUILogic.ShowAcceleratePage.SafeInvoke(new CommonSpeedUpConfig
        {
            position = SceneStaticData.MainCamera!.WorldToScreen(Position),
            buildId = ObjectId,
            name = Conf!.Name,
            time = Left,
            totalTime = seconds,
            diamond = GameUtil.GetAddSpeedspend(Left, seconds),
            ClickDoAction = () => Server.Send(new CSBuildingSpeedUp { Id = ObjectId }),
        });
    }

    private void ChooseLook()
    {
        isWrapped = Left <= 0;
        SetResName(string.Format(CultureInfo.InvariantCulture, isWrapped ? GameConst.InBuildingFinishPrefix : GameConst.InBuildingPrefix + ".png", Conf!.Width, Conf.Heigh));
    }
}
