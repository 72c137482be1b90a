using System.IO.Enumeration;

namespace Tests.Serving;

/// <summary>The faults that are to happen: for names that match a pattern, a number of times.</summary>
internal sealed class FaultPlan
{
    private readonly List<Entry> entries = [];

    /// <summary>Plans a fault for the next answers whose file name matches, with "*" for anything. The latest plan counts first.</summary>
    public void Add(string pattern, ContentFault fault, int times = int.MaxValue)
    {
        lock (entries)
            entries.Insert(0, new Entry(pattern, fault, times));
    }

    public void Clear()
    {
        lock (entries)
            entries.Clear();
    }

    /// <summary>The fault for an answer that is about to be sent.</summary>
    public ContentFault Next(string name)
    {
        lock (entries)
        {
            var index = entries.FindIndex(entry => FileSystemName.MatchesSimpleExpression(entry.Pattern, name));
            if (index < 0)
                return ContentFault.None;

            var entry = entries[index];
            if (entry.Times > 1)
                entries[index] = entry with { Times = entry.Times - 1 };
            else
                entries.RemoveAt(index);
            return entry.Fault;
        }
    }

    private sealed record Entry(string Pattern, ContentFault Fault, int Times);
}
