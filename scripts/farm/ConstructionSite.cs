/*
 * Shows a building under construction and changes its look when the server's clock reaches the end
 * of the work. The constructor picks the first look; Update then compares the time left in each
 * frame, raising dust until none remains. ChooseLook alone sets isWrapped, which decides whether a
 * tap asks the server to finish or opens the speed-up page.
 */
using System.Globalization;
using System.Numerics;
using msg;

namespace BrixGame;

/// <summary>A building that is not finished: craftsmen work on it until it can be unwrapped.</summary>
public sealed class ConstructionSite : Building
{
    /// <summary>Seconds between two strokes of the hammer.</summary>
    private const float Stroke = 1.3f;

    private const string Dust = "farm-dust";

    private readonly DBuildingInfo record;
    private readonly int seconds;
    private bool isWrapped;
    private float nextStroke;

    public ConstructionSite(ConfBuildingBasics conf, DBuildingInfo record)
    {
        InitConfData(conf);
        NeedUpdate = true;
        NeedUpdateInNeighbor = true;
        this.record = record;
        seconds = ConfBuildingLimit?.time ?? 0;
        // Comes last, since it reads both the record and the configuration.
        ChooseLook();
    }

    /// <summary>When the craftsmen leave, by the server's clock.</summary>
    public long DoneAt { get => record.DoneTime; set => record.DoneTime = value; }

    /// <summary>
    /// Milliseconds become seconds: 4500 ahead gives 4.5, and a time gone by gives a negative
    /// number.
    /// </summary>
    private float Left => (DoneAt - TimeUtil.GetServerTime()) / 1000f;

    public override void Update()
    {
        if (isWrapped)
            return;

        // Runs once, as isWrapped ends later calls early; an earlier DoneAt is noticed in the next
        // frame.
        if (Left <= 0)
        {
            ChooseLook();
            OnLoad();
        }
        else if (TimeUtil.RealtimeSinceStartup > nextStroke)
        {
            nextStroke = TimeUtil.RealtimeSinceStartup + Stroke;
            // The sine of the changing stroke time scatters the dust, at most a fifth of the width
            // to either side.
            ParticleCacheMgr.Instance.PlayParticle(Dust, Position + new Vector3(Width * 0.2f * MathF.Sin(nextStroke * 7), 0, -0.1f), Stroke);
        }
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
