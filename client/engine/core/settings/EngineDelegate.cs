using BrixGame;

namespace BrixEngine;

/// <summary>The engine's settings and callbacks, with what concerns the things of the scene.</summary>
public class EngineDelegate : EngineDelegateCore
{
    /// <summary>An act has come to an event. Arguments: who acts, the event's name, its parameter.</summary>
    [ForScripts]
    public static Action<IEntity, string, string>? OnActEvent;
}
