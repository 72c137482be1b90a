using BrixEngine;
using msg;
using Stage;

namespace BrixGame.ScriptHost;

/// <summary>The kinds of callbacks that scripts may hand to the client.</summary>
public sealed class DelegateManager
{
    /// <summary>The shapes that every domain has without a registration.</summary>
    private readonly DelegateShape[] ownShapes =
    [
        new(typeof(Action)), new(typeof(Action<SceneObject, bool>)), new(typeof(Func<ScriptObject, int>)),

        // Those of the engine's two hooks that only scripts set: the events of acts, and the effects of state machines.
        new(typeof(Action<IEntity, string, string>)), new(typeof(Action<string, Transform, float>)),

        // Those of two hooks among the league's screens, all of which are scripts.
        new(typeof(Action<Events.LeagueMain.RefreshType>)), new(typeof(Func<DLeagueMemberInfo>)),
    ];

    private readonly RegistrationTable<Type, DelegateShape> shapes;
    private readonly RegistrationTable<Type, DelegateConverter> converters;

    internal DelegateManager(Registrations registrations) => (shapes, converters) = (new(registrations), new(registrations));

    /// <param name="shape">An <c>Action</c> or a <c>Func</c>.</param>
    public void RegisterShape(Type shape) => shapes.Add(shape, new DelegateShape(shape));

    /// <typeparam name="THost">The delegate type that it makes.</typeparam>
    /// <typeparam name="TShape">The shape of the script methods that it takes.</typeparam>
    public void RegisterConverter<THost, TShape>(Func<ScriptCallable, THost> convert)
        where THost : Delegate
        where TShape : Delegate => converters.Add(typeof(THost), new DelegateConverter(typeof(THost), typeof(TShape), convert));

    /// <summary>What makes callbacks of that type: its converter, else its shape; none if it cannot reach the client.</summary>
    internal Registration? Find(Type type) => converters.Find(type) is { } converter && FindShape(converter.Shape) is not null ? converter : FindShape(type);

    /// <summary>The shape without which the converter of that type is of no use; none if the type has no converter.</summary>
    internal Type? ShapeOf(Type type) => converters.Find(type)?.Shape;

    private DelegateShape? FindShape(Type type) => shapes.Find(type) ?? Array.Find(ownShapes, shape => shape.Type == type);
}
