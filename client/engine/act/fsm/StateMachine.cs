/*
 * Holds a machine's nodes and finds them by kind, name or role, while StateManager does the moving
 * between them. A nested machine is a node too, and the lookups for start and any-state don't
 * reach into it.
 */
namespace Tessel;

/// <summary>States, and perhaps machines within the machine.</summary>
public sealed class StateMachine : StateNode
{
    public FsmVariable[] variables = [];

    public Dictionary<string, object?> VariableMap { get; } = [];

    public StateNode[] Nodes { get; set => field = value ?? []; } = [];

    /// <summary>Its own nodes, then those of the machines among them.</summary>
    public StateNode[] NodesRecursive => [.. Nodes, .. StateMachines.SelectMany(static machine => machine.NodesRecursive)];

    /// <summary>
    /// Includes the any-state, since AnyState derives from State; the array is built anew at each
    /// call.
    /// </summary>
    public State[] States => [.. Nodes.OfType<State>()];

    public StateMachine[] StateMachines => [.. Nodes.OfType<StateMachine>()];

    public StateNode? GetStartNode() => Array.Find(Nodes, static node => node.IsStartNode);

    public AnyState? GetAnyState() => Nodes.OfType<AnyState>().FirstOrDefault();

    /// <summary>Only among its own nodes.</summary>
    public StateNode? GetNodeByName(string name) => Array.Find(Nodes, node => node.Name == name);

    /// <summary>
    /// Null both for a name never set and for one set to null.
    /// </summary>
    public object? GetVariable(string name) => VariableMap.GetValueOrDefault(name);

    public bool SetVariable(string name, object? value)
    {
        VariableMap[name] = value;
        return true;
    }

    public override void OnDestory() => Array.ForEach(Nodes, static node => node.OnDestory());
}
