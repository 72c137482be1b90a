namespace BrixGame;

/// <summary>Runs its children up to the first that has something to do.</summary>
public class BehaviourTreeSelectorNode(BehaviourTree tree) : BehaviourTreeControlNode(tree)
{
    public override bool Execute() => children.Exists(static child => child.Execute());
}
