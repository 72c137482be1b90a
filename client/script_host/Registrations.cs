using System.Collections;
using System.Collections.Concurrent;

namespace BrixGame.ScriptHost;

/// <summary>All that the set-up has registered, in its order. The debug service reads it from a thread of its own.</summary>
internal sealed class Registrations(Predicate<Registration>? isLeftOut) : IEnumerable<Registration>
{
    private readonly ConcurrentQueue<Registration> all = [];

    /// <summary>Answers whether it was taken.</summary>
    public bool Add(Registration registration)
    {
        if (isLeftOut?.Invoke(registration) == true)
            return false;

        all.Enqueue(registration);
        return true;
    }

    public IEnumerator<Registration> GetEnumerator() => all.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
