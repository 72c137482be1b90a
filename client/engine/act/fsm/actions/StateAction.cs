using IM;

namespace Tessel.Actions;

/// <summary>Something that a state does.</summary>
public abstract class StateAction : ExecutableNode
{
    /// <summary>What it acts on.</summary>
    public Node? Player;

    /// <summary>A finished action rests until its state is entered again.</summary>
    public bool IsFinished { get; private set; }

    public void Finish() => IsFinished = true;

    public void Reset() => IsFinished = isEntered = false;

    public virtual void OnUpdate(fNumber deltaTime)
    {
    }

    /// <summary>Gives back what the action has loaded.</summary>
    public virtual void OnDestory()
    {
    }
}
