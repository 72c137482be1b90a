using IM;
using Tessel.Conditions;

namespace Tessel;

/// <summary>A way from one node to another, open when all its conditions hold.</summary>
public class Transition
{
    public StateNode? toNode;
    public StateNode? fromNode;

    /// <summary>The names of the two nodes, as the file gives them.</summary>
    public string RunToNode = "", RunFromNode = "";

    /// <summary>Whether the way is closed whatever the conditions say.</summary>
    public bool mute;

    public Condition[] conditions = [];

    public void Init(StateNode? to, StateNode? from) => (toNode, fromNode) = (to, from);

    public virtual void OnEnter()
    {
        foreach (var condition in conditions)
        {
            if (condition.isEntered)
                continue;

            condition.isEntered = true;
            condition.Init(fromNode!);
            condition.OnEnter();
        }
    }

    public virtual void OnExit()
    {
        foreach (var condition in conditions)
        {
            condition.isEntered = false;
            condition.OnExit();
        }
    }

    /// <summary>The node to go to, if the way is open. Conditions behind one that fails are not asked, so their time stands still.</summary>
    public StateNode? Validate(fNumber deltaTime)
    {
        if (mute)
            return null;

        foreach (var condition in conditions)
        {
            if (condition.enabled && !condition.Validate(deltaTime))
                return null;
        }

        return toNode;
    }
}
