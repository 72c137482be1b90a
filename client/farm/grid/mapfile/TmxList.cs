using System.Collections;

namespace Plotmere;

/// <summary>Parts of the map in the order of the file, found by place or by name.</summary>
/// <remarks>Of several parts with one name, the first has the name itself as its key, the next ones have a number behind it.</remarks>
public sealed class TmxList<T> : IReadOnlyList<T>
    where T : ITmxElement
{
    private readonly List<T> items = [];
    private readonly Dictionary<string, T> byKey = [];
    private readonly Dictionary<string, int> namesakes = [];

    public int Count => items.Count;

    public T this[int index] => items[index];

    public T this[string key] => byKey[key];

    public bool Contains(string key) => byKey.ContainsKey(key);

    public void Add(T item)
    {
        items.Add(item);
        byKey.Add(NewKey(item.Name ?? ""), item);
    }

    public List<T>.Enumerator GetEnumerator() => items.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => items.GetEnumerator();

    private string NewKey(string name)
    {
        var count = namesakes.GetValueOrDefault(name);
        namesakes[name] = count + 1;

        var key = name;
        for (var clashes = 0; byKey.ContainsKey(key); clashes++)
            key += new string('_', clashes) + count;
        return key;
    }
}
