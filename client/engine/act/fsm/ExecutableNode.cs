namespace Tessel;

/// <summary>What actions and conditions share: they are entered and left with their state.</summary>
/// <remarks>Their public fields are their attributes in a machine's file.</remarks>
public abstract class ExecutableNode
{
    public bool enabled = true;

    /// <summary>For editing tools.</summary>
    public bool isOpen = true;

    public bool isEntered;

    private bool initialized;

    public StateMachine? Root { get; private set; }

    /// <summary>Only the first call counts.</summary>
    public void Init(StateNode node)
    {
        if (!initialized)
            (initialized, Root) = (true, node.Root);
    }

    public List<FsmVariable> GetSharedVariables() => [];

    /// <summary>The state is entered; an action itself only in the state's first update.</summary>
    public virtual void OnEnterState()
    {
    }

    public virtual void OnEnter()
    {
    }

    public virtual void OnExit()
    {
    }

    /// <summary>Whole seconds from the first number up to the second, which is not drawn itself.</summary>
    private protected static int DrawSeconds(int from, int to) => from <= to ? Random.Shared.Next(from, to) : Random.Shared.Next(to, from) + 1;
}
