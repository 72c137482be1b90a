using BrixGame;
using Stage;

namespace Tests.UI;

/// <summary>Does in each frame what screens need of the game, where the game itself does not run.</summary>
internal class ScreenModules : Behaviour
{
    public SlowResources Resources { get; set; } = null!;

    protected internal override void OnUpdate()
    {
        NextFrameQueue.Run();
        Resources.NextFrame();
        TimerMod.Instance.Update();
        FrameMgr.Instance.Update();
    }
}
