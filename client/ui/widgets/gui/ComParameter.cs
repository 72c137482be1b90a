using Stage;

namespace BrixGame;

/// <summary>Remembers the widget that wraps an entry of a list.</summary>
public class ComParameter : Behaviour
{
    [NoTemplate] public object? parameter;

    private SceneObject? go;

    /// <summary>The object's own, added if it has none.</summary>
    public static ComParameter Get(SceneObject target)
    {
        var found = target.GetOrAdd<ComParameter>();
        found.go = target;
        return found;
    }
}
