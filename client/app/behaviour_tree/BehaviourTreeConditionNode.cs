namespace BrixGame;

/// <summary>Runs another node if something holds, or if it does not.</summary>
public abstract class BehaviourTreeConditionNode(BehaviourTree tree) : BehaviourTreeNode(tree)
{
    /// <summary>Whether the node runs while the condition does not hold.</summary>
    public bool IsNegate { get; set; }

    public BehaviourTreeNode? ActionNode { get; set; }

    public abstract bool Condition { get; }

    public override bool Execute()
    {
        if (Condition == IsNegate)
            return false;

        ActionNode?.Execute();
        return true;
    }
}
