using System.Runtime.CompilerServices;

namespace BrixGame;

/// <summary>What the template says of a part that widgets change. It is kept with the part, on which they come and go.</summary>
internal sealed class Authored<TPart, TValue>(Func<TPart, TValue> read)
    where TPart : class
    where TValue : struct
{
    // Some widgets ask in every frame: a callback that is made once costs nothing there.
    private readonly ConditionalWeakTable<TPart, object>.CreateValueCallback create = part => read(part);
    private readonly ConditionalWeakTable<TPart, object> values = [];

    /// <summary>The value that the part had when its first widget asked.</summary>
    public TValue Of(TPart part) => (TValue)values.GetValue(part, create);
}
