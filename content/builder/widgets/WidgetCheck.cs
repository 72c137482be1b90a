/*
 * Builds the templates as objects and compares them with what the compiled classes ask for. Run
 * creates each template under one inactive shelf and hands it to Check, which reports an ask that
 * fails or goes down into the object it found, with that widget's class as the next asker. FaultOf
 * judges a single ask and leaves list entries to IsEntryThere, which calls FaultOf again for each
 * ask of the entry. The WidgetCode must be filled before Run, since asks, bases and screens come
 * from it.
 */
using System.Reflection;
using BrixGame;
using Stage;

namespace Builder.Widgets;

/// <summary>Checks that everything which screens and widgets ask for stands in their templates, with the components that it needs.</summary>
internal sealed class WidgetCheck(WidgetCode code, Problems problems)
{
    /// <param name="templates">All templates of the game by name, with their files.</param>
    public void Run(IReadOnlyDictionary<string, (Template Template, string Place)> templates)
    {
        // Nothing below an inactive object wakes.
        var shelf = new SceneObject("check", active: false);
        foreach (var (name, type) in code.Screens)
            if (templates.TryGetValue(name, out var screen))
                Check(screen.Place, type, screen.Template.Create(shelf));
        // A class "BrixGame.GameButton" would be looked up as "Head-GameButton"; classes without
        // such a template are passed over here.
        foreach (var type in code.Classes)
            if (templates.TryGetValue("Head-" + ShortName(type), out var head))
                Check(head.Place, type, head.Template.Create(shelf));
        StageObject.DestroyNow(shelf);

        var missing = code.Screens.Select(static s => s.Template).Where(name => !templates.ContainsKey(name)).Distinct().Order().ToList();
        if (missing.Count > 0)
            problems.Warn($"{missing.Count} screens have no template yet: {string.Join(", ", missing)}");
    }

    private void Check(string place, string asker, SceneObject root)
    {
        foreach (var ask in code.AsksOf(asker))
            if (FaultOf(ask, root) is { } fault)
                problems.Lack($"{place}:1: {ShortName(asker)} asks for {fault}");
            else if (ask.Id.Length > 0 && Find(ask, root) is { } found)
                Check(place, ask.Widget, found);
    }

    /// <summary>
    /// Answers the end of the sentence "… asks for …", or null if the ask is met.
    /// </summary>
    private string? FaultOf(WidgetAsk ask, SceneObject root)
    {
        if (ask.Id.Length == 0)
            return IsEntryThere(ask.Widget, root) ? null : $"entries with {string.Join(", ", code.AsksOf(ask.Widget).Select(static a => $"\"{a.Id}\""))}, which no list has in a child \"Template\"";
        if (Find(ask, root) is not { } found)
            return $"\"{ask.Id}\", which is not there";
        // Inactive objects must be included, as all of this hangs below the inactive shelf.
        if (ComponentOf(ask.Widget) is { } component && !found.GetAllInChildren<Component>(includeInactive: true).Exists(component.IsInstanceOfType))
            return $"a {component.Name} at \"{ask.Id}\", which has none";
        return null;
    }

    /// <summary>Whether some list of the template has entries with all that the widget asks for. Which list it fills is known only to the running game.</summary>
    private bool IsEntryThere(string widget, SceneObject root)
    {
        var asks = code.AsksOf(widget);
        return asks.Count == 0 || root.GetAllInChildren<Transform>(includeInactive: true)
            .Exists(place => place.SceneObject.Name == "Template" && asks.All(ask => FaultOf(ask, place.SceneObject) is null));
    }

    /// <summary>
    /// An own id is looked for from the root only; any other is then tried from each object below
    /// it, and the first hit counts.
    /// </summary>
    private static SceneObject? Find(WidgetAsk ask, SceneObject root) =>
        BrixGuiExtensions.GetUiComponentByID(root, ask.Id)
        ?? (ask.IsOwn ? null : root.GetAllInChildren<Transform>(includeInactive: true).Select(place => BrixGuiExtensions.GetUiComponentByID(place.SceneObject, ask.Id)).FirstOrDefault(static found => found is not null));

    private static string ShortName(string type) => type[(type.LastIndexOfAny(['.', '/']) + 1)..];

    private Type? ComponentOf(string widget)
    {
        // Climbs from a class to its nearest base in GameUIComponent's assembly, where the
        // attribute can be read; null means no component is demanded.
        while (typeof(GameUIComponent).Assembly.GetType(widget) is null && code.Bases.TryGetValue(widget, out var parent))
            widget = parent;
        return typeof(GameUIComponent).Assembly.GetType(widget)?.GetCustomAttribute<WrapsAttribute>()?.Component;
    }
}
