/*
 * Keeps the children in the order of adding, which is the order in which selectors and sequences
 * try them.
 */
namespace BrixGame;

/// <summary>Decides which of its children run.</summary>
public abstract class BehaviourTreeControlNode(BehaviourTree tree) : BehaviourTreeNode(tree)
{
    protected List<BehaviourTreeNode> children { get; } = [];

    public void AddChild(BehaviourTreeNode child) => children.Add(child);

    public void Clear() => children.Clear();
}
