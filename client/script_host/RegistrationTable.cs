namespace BrixGame.ScriptHost;

/// <summary>The registrations of one kind, by what they are for. Of two for the same, the later one holds.</summary>
internal sealed class RegistrationTable<TKey, T>(Registrations all)
    where TKey : notnull
    where T : Registration
{
    private readonly Dictionary<TKey, T> table = [];

    public void Add(TKey key, T registration)
    {
        if (all.Add(registration))
            table[key] = registration;
    }

    public T? Find(TKey key) => table.GetValueOrDefault(key);
}
