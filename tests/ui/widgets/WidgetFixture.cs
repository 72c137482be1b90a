using BrixGame;
using Stage;
using Tests.Stage.UI;

namespace Tests.UI;

/// <summary>A canvas for widgets, with the game's timers running.</summary>
public abstract class WidgetFixture : UIFixture
{
    protected WidgetFixture()
    {
        Clear();
        new SceneObject("timers").Add<Ticker>();
    }

    public override void Dispose()
    {
        base.Dispose();
        GC.SuppressFinalize(this);
        Clear();
    }

    /// <summary>An object with the given path below the parent; what is missing on the way is made.</summary>
    protected static SceneObject Build(SceneObject parent, string path)
    {
        foreach (var name in path.Split(':'))
            parent = parent.Child(name) ?? new SceneObject(name, parent, rect: true);
        return parent;
    }

    private static void Clear()
    {
        TimerMod.Functions.Clear();
        TimerMod.Pause = false;
        BrixGame.Events.Common.NextFrameExecute.Dispose();
    }

    private sealed class Ticker : Behaviour
    {
        protected internal override void OnUpdate()
        {
            NextFrameQueue.Run();
            TimerMod.Instance.Update();
        }
    }
}
