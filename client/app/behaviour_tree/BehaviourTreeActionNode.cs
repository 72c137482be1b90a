/*
 * Execute always answers true, so a sequence goes on after an action and a selector stops.
 */
namespace BrixGame;

/// <summary>Does something.</summary>
public abstract class BehaviourTreeActionNode(BehaviourTree tree) : BehaviourTreeNode(tree)
{
    public abstract void DoAction();

    public override bool Execute()
    {
        DoAction();
        return true;
    }
}
