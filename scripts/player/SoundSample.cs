using BrixGame.Events;

namespace BrixGame;

/// <summary>Lets the player hear how loud the sounds will be while their slider moves. The music follows its own by itself.</summary>
public sealed class SoundSample : BrixModule
{
    private const float Pause = 0.15f;

    private float nextAt;

    public override void Start() => Setting.OnActVolumeAdjustMent += Play;

    private void Play(SETTING_PARAM slider, float volume)
    {
        if (slider != SETTING_PARAM.Key_Sound || TimeUtil.RealtimeSinceStartup < nextAt)
            return;

        nextAt = TimeUtil.RealtimeSinceStartup + Pause;

        // By the next frame the new volume counts.
        Common.NextFrameExecute += static () => GameSoundMod.AddSound(GameConst.ClickButtonSoundName);
    }
}
