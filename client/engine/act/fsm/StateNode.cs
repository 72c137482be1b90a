using IM;

namespace Tessel;

/// <summary>A place in a machine where it can be, with the ways out of it.</summary>
public abstract class StateNode
{
    /// <summary>For editing tools.</summary>
    public int color;

    /// <summary>For editing tools.</summary>
    public string comment = "";

    /// <summary>Set to 0 on entry, for whoever wants to count.</summary>
    public float time;

    private Node? owner;

    public virtual string Name { get; set; } = "";

    public bool IsStartNode { get; set; }

    public bool IsFinished { get; set; }

    public bool IsEntered { get; set; }

    public bool IsInitialized { get; private set; }

    public StateMachine? Parent { get; set; }

    public Transition[] Transitions { get; set; } = [];

    /// <summary>The machine at the top.</summary>
    public StateMachine Root => Parent?.Root ?? this as StateMachine ?? throw new InvalidOperationException($"the state {Name} is in no machine");

    /// <summary>What the machine acts on.</summary>
    public Node? Owner => Root.owner;

    public void Init(Node owner) => (this.owner, IsInitialized) = (owner, true);

    public virtual void OnUpdate(fNumber deltaTime)
    {
    }

    public virtual void OnEnter()
    {
        (IsEntered, time) = (true, 0);
        foreach (var transition in Transitions)
            transition.OnEnter();
    }

    public virtual void OnExit()
    {
        IsEntered = false;
        foreach (var transition in Transitions)
            transition.OnExit();
    }

    public virtual void OnDestory()
    {
    }

    /// <summary>The node to go to, if a way is open; those of the machines around come first.</summary>
    public StateNode? ValidateTransitions(fNumber deltaTime)
    {
        var next = Parent?.ValidateTransitions(deltaTime);
        for (var i = 0; next is null && i < Transitions.Length; i++)
            next = Transitions[i].Validate(deltaTime);

        return next;
    }
}
