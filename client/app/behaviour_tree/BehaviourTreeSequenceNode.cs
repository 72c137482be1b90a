namespace BrixGame;

/// <summary>Runs its children up to the first that has nothing to do.</summary>
public class BehaviourTreeSequenceNode(BehaviourTree tree) : BehaviourTreeControlNode(tree)
{
    public override bool Execute() => children.TrueForAll(static child => child.Execute());
}
