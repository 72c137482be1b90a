using System.Collections;

namespace Tests.Playing;

/// <summary>Reads an object of the scripts, whose classes exist only once the game has loaded them.</summary>
internal sealed class ScriptThing(object thing)
{
    public string Kind => thing.GetType().Name;

    /// <summary>Of a property the loaded scripts keep only the methods.</summary>
    public T Get<T>(string property) => (T)thing.GetType().GetMethod("get_" + property)!.Invoke(thing, null)!;

    public IEnumerable<ScriptThing> Each(string property) => Get<IEnumerable>(property).Cast<object>().Select(static item => new ScriptThing(item));
}
