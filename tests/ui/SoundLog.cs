/*
 * Answers proxied calls with null and, if the first argument is a string, adds it to Played in
 * call order.
 */
using System.Reflection;
using BrixEngine;

namespace Tests.UI;

/// <summary>Writes down the sounds that are played.</summary>
public class SoundLog : DispatchProxy
{
    public List<string> Played { get; } = [];

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        if (args?[0] is string name)
            Played.Add(name);
        return null;
    }
}
