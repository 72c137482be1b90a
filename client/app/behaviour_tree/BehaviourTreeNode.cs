namespace BrixGame;

/// <summary>A part of a <see cref="BehaviourTree"/>.</summary>
public abstract class BehaviourTreeNode(BehaviourTree tree)
{
    public BehaviourTree BehaviourTree => tree;

    public float Time => tree.Time;

    /// <summary>Runs the node and answers whether it had something to do.</summary>
    public abstract bool Execute();
}
