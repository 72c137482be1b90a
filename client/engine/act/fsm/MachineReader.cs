using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Tessel.Actions;
using Tessel.Conditions;

namespace Tessel;

/// <summary>Builds a machine from its XML text. Such texts are downloaded, so they can name only the actions and conditions listed here.</summary>
/// <param name="player">What the machine will act on.</param>
public sealed class MachineReader(Node? player)
{
    /// <summary>No time, distance or chance in a machine comes near this.</summary>
    private const float Absurd = 100_000;

    private static readonly Type[] known =
    [
        typeof(EndActiony), typeof(MoveTo), typeof(Particle), typeof(Play), typeof(Wait), typeof(Actions.EngineAnimation.Play),
        typeof(CondRandomTime), typeof(CondSwitch), typeof(Conditions.EngineAnimatin.IsPlaying),
    ];

    /// <summary>What is wrong in the text without keeping the machine from running.</summary>
    public List<(int Line, string Reason)> Flaws { get; } = [];

    /// <summary>The templates that the text names.</summary>
    public List<(int Line, string Name)> Assets { get; } = [];

    /// <exception cref="XmlException">No machine can be made of the text; it tells the line and why.</exception>
    public StateMachine Read(string name, string xml)
    {
        using var text = XmlReader.Create(new StringReader(xml));
        var states = XDocument.Load(text, LoadOptions.SetLineInfo).Root!;
        if (states.Name != "states")
            throw Refuse(states, "the document is no <states>");

        var machine = new StateMachine { Name = name };
        machine.Nodes = [.. states.Elements().Select(element => ReadState(element, machine))];
        foreach (var (state, element) in machine.Nodes.Zip(states.Elements()))
            Connect(state, element, machine);

        if (machine.GetStartNode() is null || machine.GetAnyState() is null)
            throw Refuse(states, "a machine needs a start state and an any-state");

        return machine;
    }

    /// <summary>Gives an action or a condition its object, and the values of the element's attributes from the second on.</summary>
    public void SetMethod(XElement element, Type type, ExecutableNode target)
    {
        (target as StateAction)?.Player = player;
        (target as Condition)?.sceneObject = player;
        foreach (var attribute in element.Attributes().Skip(1))
        {
            var field = type.GetField(attribute.Name.LocalName) ?? throw Refuse(element, $"{type.Name} has no value \"{attribute.Name}\"");
            if (ReadValue(attribute, field.FieldType) is { } value)
                field.SetValue(target, value);

            if (field.Name is nameof(Particle.pName) or nameof(Play.bindResName) && attribute.Value.Length > 0)
                Assets.Add((LineOf(element), attribute.Value));
        }
    }

    private static int LineOf(IXmlLineInfo node) => node.LineNumber;

    private static XmlException Refuse(IXmlLineInfo node, string reason) => new(reason + ".", null, node.LineNumber, node.LinePosition);

    private static string Text(XElement element, string attribute) => element.Attribute(attribute)?.Value ?? "";

    private static FsmVariable? ReadValue(XAttribute attribute, Type type)
    {
        if (type == typeof(FsmString))
            return (FsmString)attribute.Value;

        // Whatever it says: to be named is to be true.
        if (type == typeof(FsmBool))
            return (FsmBool)true;

        if (type != typeof(FsmFloat) && type != typeof(FsmInt))
            return null;

        var style = type == typeof(FsmInt) ? NumberStyles.Integer : NumberStyles.Float;
        if (!float.TryParse(attribute.Value, style, CultureInfo.InvariantCulture, out var number) || !(MathF.Abs(number) <= Absurd))
            throw Refuse(attribute, $"{attribute.Name} cannot be \"{attribute.Value}\"");

        return type == typeof(FsmInt) ? (FsmInt)(int)number : (FsmFloat)number;
    }

    private State ReadState(XElement element, StateMachine machine)
    {
        var state = Text(element, "isany") == "true" ? new AnyState() : new State();
        (state.Name, state.IsStartNode, state.Parent) = (Text(element, "statename"), Text(element, "isstart") == "true", machine);
        state.Actions = [.. element.Elements("action").Select(ReadAction).OfType<StateAction>()];
        state.Transitions = [.. element.Elements("transition").Select(ReadTransition)];
        return state;
    }

    private StateAction? ReadAction(XElement element)
    {
        var name = Text(element, "actionname");
        var action = Make<StateAction>(element, name);
        if (action is null)
            Flaws.Add((LineOf(element), $"there is no action \"{name}\""));

        return action;
    }

    private Transition ReadTransition(XElement element) => new()
    {
        RunToNode = Text(element, "to"),
        RunFromNode = Text(element, "from"),
        conditions = [.. element.Elements().Select(ReadCondition)],
    };

    private Condition ReadCondition(XElement element)
    {
        var name = Text(element, "conditionname");
        return Make<Condition>(element, name) ?? throw Refuse(element, $"there is no condition \"{name}\"");
    }

    private T? Make<T>(XElement element, string name)
        where T : ExecutableNode
    {
        if (Array.Find(known, type => type.FullName == name && type.IsAssignableTo(typeof(T))) is not { } found)
            return null;

        var made = (T)Activator.CreateInstance(found)!;
        SetMethod(element, found, made);
        return made;
    }

    /// <summary>Of states with the same name the last one counts.</summary>
    private void Connect(StateNode state, XElement element, StateMachine machine)
    {
        foreach (var (transition, source) in state.Transitions.Zip(element.Elements("transition")))
        {
            transition.Init(Named(transition.RunToNode), Named(transition.RunFromNode) ?? state);
            if (transition.toNode is null)
                Flaws.Add((LineOf(source), $"there is no state \"{transition.RunToNode}\" to go to"));
        }

        StateNode? Named(string name) => Array.FindLast(machine.Nodes, node => node.Name == name);
    }
}
