using Utils;

namespace BrixGame;

/// <summary>The state that the game is in, which decides what modules run.</summary>
[ForScripts]
public static class GameState
{
    /// <summary>The current state. Writing it tells no module; <see cref="EnterState"/> does.</summary>
    public static States CurrentState { get; set; } = States.INIT;

    /// <summary>Changes the state and tells every module in the next frame. Two changes in one frame are told once.</summary>
    public static bool EnterState(States state)
    {
        if (state == CurrentState)
            return true;

        CurrentState = state;

        foreach (var mod in ModuleMgr.Inst.AllMods)
        {
            if (mod is BrixModule module)
                Events.Common.NextFrameExecute += module.OnStateChange;
        }

        return true;
    }
}
