namespace Stage;

/// <summary>Runs callbacks so that a failing one is logged with its object's path and the others still run.</summary>
internal static class Guard
{
    public static void Run(Component component, Action<Component> callback)
    {
        try
        {
            callback(component);
        }
        catch (Exception e)
        {
            Report(component, e);
        }
    }

    public static void Report(Component component, Exception e) =>
        Log.Error($"{component.SceneObject.Path} ({component.GetType().Name}): {e}");
}
