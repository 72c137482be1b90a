namespace BrixGame;

/// <summary>Marks a field that gets the widget of a named object when its screen or widget is bound.</summary>
[ForScripts]
[AttributeUsage(AttributeTargets.Field, Inherited = false)]
public sealed class UIControllerAttribute : Attribute
{
    /// <summary>The widget id: names joined by ":" below the object that is bound.</summary>
    public string ID { get; set; } = "";

    /// <summary>The method that is called on a click; none if missing.</summary>
    public string? Handler { get; set; }
}
