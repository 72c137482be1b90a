using System.Xml;
using BrixEngine;
using IM;
using BrixGame;
using Stage;

namespace Tessel;

/// <summary>Runs state machines for one scene object: one at a time, and keeps those that it has read.</summary>
[ForScripts]
public sealed class StateManager(Node node)
{
    public readonly Dictionary<string, StateMachine> AllState = [];

    /// <summary>The machine that runs.</summary>
    public StateMachine? stateMachine;

    // For editing tools.
    public string StateFile = "", description = "";
    public bool enableOnStart = true, showStateGizmos, showSceneIcon;
    public int group;

    private Node sceneObject = node;

    /// <summary>The machine that was last asked for, while its text is on the way.</summary>
    private string? awaited;

    /// <summary>Arguments: the event's name, its parameter.</summary>
    public event Action<string, object?>? onReceiveEvent;

    public static bool DebugMode { get; set; }

    public StateNode? ActiveNode { get; private set; }

    public AnyState? AnyState { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsDisabled { get; private set; }

    /// <summary>Changes to the machine of that text. The present one runs until it is there, and on if it is no good.</summary>
    public void PlayerState(string xmlName)
    {
        awaited = xmlName;
        if (AllState.TryGetValue(xmlName, out var known))
            Swap(known);
        else
            BrixRootCore.ResMgr.GetString(xmlName, (name, xml) => OnText(xmlName, name, xml));
    }

    /// <exception cref="XmlException">No machine can be made of the text.</exception>
    public StateMachine Read(string name, string xml)
    {
        var reader = new MachineReader(sceneObject);
        var machine = reader.Read(name, xml);
        foreach (var (line, reason) in reader.Flaws)
            Log.Warn($"{name}:{line}: {reason}");

        foreach (var (line, asset) in reader.Assets.Where(static asset => !BrixRootCore.ResMgr.HasAsset(asset.Name)))
            Log.Warn($"{name}:{line}: there is no asset \"{asset}\"");

        return machine;
    }

    public void Update(fNumber deltaTime)
    {
        if (IsPaused || IsDisabled)
            return;

        Run(ActiveNode, deltaTime);
        Run(AnyState, deltaTime);
    }

    /// <summary>Goes on after a pause; otherwise starts the machine from its start state.</summary>
    public void EnableStateMachine()
    {
        if (stateMachine is null)
            return;

        stateMachine.Init(sceneObject);
        if (!IsPaused)
        {
            LeaveStates();
            (ActiveNode, AnyState) = (stateMachine.GetStartNode(), stateMachine.GetAnyState());
        }

        IsPaused = IsDisabled = false;
    }

    public void InitData() => EnableStateMachine();

    public void DisableStateMachine(bool pause) => (IsPaused, IsDisabled) = (pause, true);

    /// <summary>Goes to the node, unless the machine is there. From one without a way out it goes straight on to the start.</summary>
    public void SwitchNode(StateNode? target)
    {
        while (target is not null && ActiveNode is { } left && target.Name != left.Name)
        {
            left.OnExit();
            if (left.Parent != target.Parent)
                left.Parent?.OnExit();

            ActiveNode = target;
            if (target.Parent != AnyState?.Parent)
            {
                AnyState?.OnExit();
                AnyState = target.Parent?.GetAnyState();
                AnyState?.OnEnter();
            }

            target.OnEnter();
            target = target.Transitions.Length > 0 ? null : stateMachine?.GetStartNode();
        }
    }

    /// <exception cref="InvalidOperationException">No node of the machine or of one within it has that name.</exception>
    public void SetNode(string name) => SwitchNode((stateMachine?.NodesRecursive ?? []).First(node => node.Name == name));

    public void SetNode(StateNode node) => SwitchNode(node);

    /// <summary>False when the machine has no such node.</summary>
    public bool Switch2Node(string name)
    {
        var target = stateMachine?.GetNodeByName(name);
        SwitchNode(target);
        return target is not null;
    }

    public void Switch2Root() => SwitchNode(stateMachine?.GetStartNode());

    public void ResetSwitch2RootAndStop() => Switch2Root();

    public void SendEvent(string eventName, object? parameter) => onReceiveEvent?.Invoke(eventName, parameter);

    public object? getStateMachineVariable(string keyName) => stateMachine?.Root.GetVariable(keyName);

    /// <summary>For machines that are read from now on.</summary>
    public void SetNodeObject(Node node) => sceneObject = node;

    /// <summary>Gives back what the machine has loaded; a text that is still on its way is not used.</summary>
    public void OnDestory()
    {
        awaited = null;
        stateMachine?.OnDestory();
    }

    private void OnText(string xmlName, string name, string? xml)
    {
        if (xmlName != awaited)
            return;

        if (xml is null)
        {
            Log.Error($"{name}: there is no such state machine");
            return;
        }

        try
        {
            AllState[xmlName] = Read(name, xml);
        }
        catch (XmlException e)
        {
            Log.Error($"{name}: {e.Message}");
            return;
        }

        Swap(AllState[xmlName]);
    }

    /// <summary>A pause was one of the machine before: the new one begins at its start.</summary>
    private void Swap(StateMachine next)
    {
        OnDestory();
        (stateMachine, IsPaused) = (next, false);
        EnableStateMachine();
    }

    /// <summary>Without this, actions and conditions would still count as entered when the machine next comes by.</summary>
    private void LeaveStates()
    {
        ActiveNode?.OnExit();
        AnyState?.OnExit();
    }

    private void Run(StateNode? state, fNumber deltaTime)
    {
        if (state is { IsEntered: false })
        {
            state.OnEnter();
        }
        else if (state is { IsFinished: false })
        {
            state.OnUpdate(deltaTime);
            SwitchNode(state.ValidateTransitions(deltaTime));
        }
    }
}
