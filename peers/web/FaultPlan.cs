using System.IO.Enumeration;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;

namespace Peers;

/// <summary>The faults that are to happen: for names that match a pattern, a number of times.</summary>
public sealed class FaultPlan
{
    internal const string Route = "/faults";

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

    /// <summary>Lets another process plan: PUT "/faults/*.bundle/Short?times=2", and DELETE "/faults" to end all.</summary>
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPut(Route + "/{pattern}/{fault}", (string pattern, ContentFault fault, int? times) => Add(pattern, fault, times ?? int.MaxValue));
        routes.MapDelete(Route, Clear);
    }

    private sealed record Entry(string Pattern, ContentFault Fault, int Times);
}
