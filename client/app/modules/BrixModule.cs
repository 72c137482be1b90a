using Utils;

namespace BrixGame;

/// <summary>The base of the game's modules: whether it is ticked follows the <see cref="GameState"/>.</summary>
[ForScripts]
public abstract class BrixModule : AbstractModule
{
    protected bool _stateChange;

    /// <summary>Whether the module is ticked. Switching it on has an effect only in a state in which the module runs.</summary>
    public override bool Enable
    {
        get => base.Enable;
        protected set => base.Enable = value && EnableInCurrentState();
    }

    public void NoticeStateChange() => _stateChange = true;

    /// <summary>Called in the frame after the game has entered another state.</summary>
    public virtual void OnStateChange() => Enable = true;

    /// <summary>Whether the module runs in the current state; by default in every one.</summary>
    protected virtual bool EnableInCurrentState() => true;
}
