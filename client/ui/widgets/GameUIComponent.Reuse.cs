using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <content>
/// Lists dispose the widget of an entry that leaves, and bring it back for the next one. What it had made comes back with it.
/// Those who fill an entry often make its widgets anew each time: then the new widget takes the place of the one that came back,
/// and finds the object as it was authored.
/// </content>
public partial class GameUIComponent
{
    private static readonly Authored<SceneObject, bool> shown = new(static thing => thing.ActiveSelf);

    private GameUIComponent? maker;

    // The widgets that were disposed together with this one.
    private GameUIComponent[] left = [];

    // Made while its maker was bound: the maker holds it, and never makes it again.
    private bool isPartOfMaker;

    // Made by an earlier filling of the entry; and whether its object has been taken over by another widget since.
    private bool hasReturned, hasLeftObject;

    // An entry of a recycling list, or made for one. Such widgets belong to no screen, but to their entry.
    private bool isOfEntry;

    // What has another look than its own.
    private Graphic? dressed;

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
        isOfEntry = true;
        if (GetType() == typeof(GameUIComponent))
            Empty();
        else
            ExpectOthers();
    }

    /// <summary>Brings a disposed widget back. Widgets that let go of something in <see cref="Dispose"/> take it again here.</summary>
    internal virtual void ReturnToScreen()
    {
        (IsDispose, hasReturned, hasLeftObject) = (false, true, false);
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
        GiveUpObject();
    }

    /// <summary>Undoes what the widget has done to its object.</summary>
    private protected virtual void RestoreObject()
    {
        StopHiding();
        DropHandlers();
        foreach (var tween in sceneObject!.GetAll<UITweener>())
            tween.onFinished?.Clear();
        dressed?.Material = null;
        sceneObject.SetActive(shown.Of(sceneObject));
    }

    /// <summary>Gives a picture another look; none for its own.</summary>
    private protected void Dress(Graphic? picture, Material? look)
    {
        picture?.Material = look;
        dressed = look is null ? null : picture;
    }

    /// <summary>Leaves the object to another widget, as it was authored.</summary>
    private void GiveUpObject()
    {
        if (hasLeftObject || !sceneObject)
            return;
        hasLeftObject = true;
        // What it made is among the one or the other, depending on whether it was disposed.
        foreach (var child in left.Concat(Children))
            child.GiveUpObject();
        RestoreObject();
    }

    /// <summary>Ends all that was made for the entry. Without a class of its own, it has nobody who keeps that.</summary>
    private void Empty()
    {
        foreach (var child in Children.ToArray())
            child.Retire();
        LeaveListeners();
        RestoreObject();
        FirstLoadClearListener = FirstLoadClearDragListener = false;
    }

    private void ExpectOthers()
    {
        (hasReturned, hasLeftObject, isOfEntry) = (true, false, true);
        foreach (var child in Children)
        {
            // All handlers of the last filling go at the first new one: at a later one they would take that along.
            if (!child.isPartOfMaker)
                child.LeaveListeners();
            child.ExpectOthers();
        }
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

    /// <summary>Lets what an earlier filling had made on the object of a new child leave it, and retires what the child replaces.</summary>
    private void MakeWayFor(GameUIComponent newcomer)
    {
        if (!hasReturned)
            return;
        for (var i = Children.Count - 1; i >= 0; i--)
        {
            if (Children[i] is not { hasReturned: true, isPartOfMaker: false } earlier || earlier == newcomer || earlier.sceneObject != newcomer.sceneObject)
                continue;
            earlier.GiveUpObject();
            if (ScriptObject.ClassOf(earlier) == ScriptObject.ClassOf(newcomer))
                earlier.Retire();
        }
    }
}
