using Stage;

namespace BrixGame.ScriptHost;

/// <summary>The kinds of callbacks that scripts may hand to the client.</summary>
public sealed class DelegateManager
{
    /// <summary>The shapes that need no registration.</summary>
    private static readonly Type[] ownShapes = [typeof(Action), typeof(Action<SceneObject, bool>), typeof(Func<ScriptObject, int>)];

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
    internal Registration? Find(Type type) => converters.Find(type) is { } converter && Has(converter.Shape) ? converter : shapes.Find(type);

    /// <summary>The shape without which the converter of that type is of no use; none if the type has no converter.</summary>
    internal Type? ShapeOf(Type type) => converters.Find(type)?.Shape;

    private bool Has(Type shape) => shapes.Find(shape) is not null || ownShapes.Contains(shape);
}
