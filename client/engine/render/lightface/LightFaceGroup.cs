using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Marks a group of light shapes as belonging to the night.</summary>
[ForScripts]
public sealed class LightFaceGroup : Component
{
    public bool night = true;
}
