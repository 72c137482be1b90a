using BrixGame.ScriptHost;

namespace BrixGame;

/// <content>
/// Lists dispose the widget of an entry that leaves, and bring it back for the next one. What it had made comes back with it.
/// Those who fill an entry often make its widgets anew each time: then the new widget takes the place of the one that came back.
/// </content>
public partial class GameUIComponent
{
    private GameUIComponent? maker;

    // The widgets that were disposed together with this one.
    private GameUIComponent[] left = [];

    // Made while its maker was bound: the maker holds it, and never makes it again.
    private bool isPartOfMaker;

    private bool hasReturned;

    // An entry of a recycling list, or made for one. Such widgets belong to no screen, but to their entry.
    private bool isOfEntry;

    private GameUIComponent? Owner => LogicHandler is null && !isOfEntry ? null : this;

    /// <summary>Makes a widget one of this one's children.</summary>
    internal void Adopt(GameUIComponent child)
    {
        Children.Add(child);
        (child.maker, child.isOfEntry) = (this, isOfEntry);
    }

    /// <summary>Makes the widget an entry of a recycling list; before it is bound.</summary>
    internal void BecomeEntry() => isOfEntry = true;

    /// <summary>The entry is about to be filled anew: what is made now takes the place of what the last filling has made.</summary>
    internal void BeginFilling()
    {
        (hasReturned, isOfEntry) = (true, true);
        foreach (var child in Children)
        {
            // All handlers of the last filling go at the first new one: at a later one they would take that along.
            if (!child.isPartOfMaker)
                child.LeaveListeners();
            child.BeginFilling();
        }
    }

    /// <summary>Brings a disposed widget back. Widgets that let go of something in <see cref="Dispose"/> take it again here.</summary>
    internal virtual void ReturnToScreen()
    {
        (IsDispose, hasReturned) = (false, true);
        LogicHandler?.AddComponent(this);
        foreach (var child in left)
        {
            Children.Add(child);
            child.ReturnToScreen();
        }

        left = [];
    }

    /// <summary>Disposes the widget for good: it does not come back with its maker.</summary>
    internal void Retire()
    {
        if (!IsDispose)
            Dispose();
        maker?.Children.Remove(this);
    }

    private void DisposeChildren()
    {
        var all = Children.ToArray();
        // Those that were disposed before, such as the idle entries of a list, stay so.
        left = [.. left, .. all.Where(static child => !child.IsDispose && child.sceneObject)];
        foreach (var child in all)
            child.Dispose();
        Children.Clear();
    }

    /// <summary>Retires what an earlier filling had made in the place of a new child.</summary>
    private void MakeWayFor(GameUIComponent newcomer)
    {
        if (!hasReturned)
            return;
        for (var i = Children.Count - 1; i >= 0; i--)
        {
            if (Children[i] is { hasReturned: true, isPartOfMaker: false } earlier && earlier != newcomer
                && earlier.sceneObject == newcomer.sceneObject && ScriptObject.ClassOf(earlier) == ScriptObject.ClassOf(newcomer))
                earlier.Retire();
        }
    }
}
