/*
 * Runs a state's actions in step with the machine's updates. OnEnter collects the enabled actions,
 * and OnUpdate drives them through Run, whose first call for an action only enters it and whose
 * later calls update it until it is finished. OnExit leaves those that were entered.
 */
using IM;
using Tessel.Actions;

namespace Tessel;

/// <summary>A node that runs actions while the machine is in it.</summary>
public class State : StateNode
{
    /// <summary>Whether the actions run one after the other instead of together.</summary>
    public bool isSequence;

    private readonly List<StateAction> activeActions = [];
    private int activeActionIndex;
    private bool restart;

    public StateAction[] Actions { get; set; } = [];

    /// <summary>Leaves and enters the state at its next update.</summary>
    public void Restart() => restart = true;

    public override void OnEnter()
    {
        base.OnEnter();
        activeActions.Clear();
        foreach (var action in Actions)
        {
            if (!action.enabled)
                continue;

            activeActions.Add(action);
            action.Init(this);
            action.OnEnterState();
        }
    }

    public override void OnUpdate(fNumber deltaTime)
    {
        if (restart)
        {
            OnExit();
            OnEnter();
            // Cleared last, so a Restart called while leaving or entering is dropped.
            restart = false;
        }

        if (!isSequence)
        {
            // By index, because foreach would throw if an action re-entered this state and so
            // refilled the list.
            for (var i = 0; i < activeActions.Count; i++)
                Run(activeActions[i], deltaTime);
        }
        else if (activeActionIndex < activeActions.Count && Run(activeActions[activeActionIndex], deltaTime))
        {
            // The next action starts with the next update, so three actions that finish on
            // entering take three updates.
            activeActionIndex++;
        }
    }

    public override void OnExit()
    {
        base.OnExit();
        foreach (var action in Actions)
        {
            // In a sequence that was cut short, the later actions were never entered.
            if (!action.enabled || !action.isEntered)
                continue;

            action.OnExit();
            action.Reset();
        }

        activeActionIndex = 0;
    }

    public override void OnDestory() => activeActions.ForEach(static action => action.OnDestory());

    /// <summary>Answers whether the action is finished.</summary>
    private static bool Run(StateAction action, fNumber deltaTime)
    {
        if (!action.isEntered)
        {
            action.isEntered = true;
            action.OnEnter();
        }
        else if (!action.IsFinished)
        {
            action.OnUpdate(deltaTime);
        }

        return action.IsFinished;
    }
}
