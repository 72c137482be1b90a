using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Names the scripts that belong to an object.</summary>
[ForScripts]
public sealed class ScriptConfig : Component
{
    public List<string> scripts = [];
}
