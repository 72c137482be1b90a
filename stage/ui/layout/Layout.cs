namespace Stage;

/// <summary>Brings the UI's rectangles and canvases up to date before the picture.</summary>
public static class Layout
{
    // A layout may change what another one depends on; well-made screens settle in two or three rounds.
    private const int MaxRounds = 10;

    private static int lastPass, lastRound;
    private static int pass;

    /// <summary>Works out every layout that was marked since the last time, without waiting for the picture.</summary>
    public static void RebuildMarked()
    {
        if (pass != 0)
            return;
        for (var rounds = 0; LayoutQueue.Count > 0 && rounds < MaxRounds; rounds++)
        {
            lastRound++;
            foreach (var rect in LayoutQueue.Take())
            {
                if (!rect.SceneObject.ActiveInHierarchy || RootOf(rect) is not { } root || root.LayoutRound == lastRound)
                    continue;
                root.LayoutRound = lastRound;
                Run(root);
            }
        }
        LayoutQueue.ForgetTaken();
    }

    /// <summary>Works out the layout of a rectangle and what is below it now.</summary>
    public static void Rebuild(RectTransform rect)
    {
        if (pass == 0)
            Run(rect);
    }

    /// <summary>Asks for a new layout of the rectangle before the next picture.</summary>
    public static void Mark(RectTransform rect) => LayoutQueue.Mark(rect);

    /// <summary>The smallest size that the object's components accept along an axis (0 x, 1 y).</summary>
    public static float MinSize(RectTransform rect, int axis) => Ask(rect, static (element, axis) => element.MinSize(axis), axis);

    /// <summary>The size that the object's components would like to have.</summary>
    public static float PreferredSize(RectTransform rect, int axis) =>
        Math.Max(MinSize(rect, axis), Ask(rect, static (element, axis) => element.PreferredSize(axis), axis));

    public static float FlexibleSize(RectTransform rect, int axis) => Ask(rect, static (element, axis) => element.FlexibleSize(axis), axis);

    internal static void Update()
    {
        TintFades.Update();
        Canvases.Place();
        RebuildMarked();
        Canvases.Refresh();
    }

    /// <summary>Whether the running pass itself takes care of a rectangle whose size it has just set.</summary>
    internal static bool IsCoveredByPass(RectTransform rect) =>
        pass != 0 && (rect.LayoutPass == pass || (rect.Parent is RectTransform parent && parent.LayoutPass == pass));

    private static void Run(RectTransform root)
    {
        pass = ++lastPass;
        try
        {
            for (var axis = 0; axis < 2; axis++)
            {
                Measure(root, axis);
                Apply(root, axis);
            }
        }
        catch (Exception e)
        {
            Guard.Report(root, e);
        }
        finally
        {
            pass = 0;
        }
    }

    /// <summary>The topmost group whose layout depends on the rectangle; null when nothing is laid out here.</summary>
    private static RectTransform? RootOf(RectTransform rect)
    {
        var root = rect;
        while (root.Parent is RectTransform parent && Has<ILayoutGroup>(parent))
            root = parent;
        return root != rect || Has<ILayoutController>(rect) ? root : null;
    }

    private static bool Has<T>(RectTransform rect) where T : class
    {
        var components = rect.SceneObject.ComponentList;
        for (var i = 1; i < components.Count; i++)
            if (components[i] is T and Component { IsActive: true })
                return true;
        return false;
    }

    /// <summary>Children first: a group sums up what they want.</summary>
    private static void Measure(RectTransform rect, int axis)
    {
        var components = rect.SceneObject.ComponentList;
        var isElement = false;
        for (var i = 1; i < components.Count; i++)
            isElement |= components[i] is ILayoutElement or ILayoutController && components[i].IsActive;
        if (!isElement)
            return;
        for (var i = 0; i < rect.ChildCount; i++)
            if (rect.Child(i) is RectTransform { SceneObject.ActiveSelf: true } child)
                Measure(child, axis);
        for (var i = 1; i < components.Count; i++)
            if (components[i] is ILayoutElement element && components[i].IsActive)
                element.MeasureLayout(axis);
    }

    /// <summary>Parents first, and on one object what sets its own size before what places the children in it.</summary>
    private static void Apply(RectTransform rect, int axis)
    {
        if (!Has<ILayoutController>(rect))
            return;
        rect.LayoutPass = pass;
        var components = rect.SceneObject.ComponentList;
        for (var i = 1; i < components.Count; i++)
            if (components[i] is ILayoutController and not ILayoutGroup && components[i].IsActive)
                ((ILayoutController)components[i]).ApplyLayout(axis);
        for (var i = 1; i < components.Count; i++)
            if (components[i] is ILayoutGroup group && components[i].IsActive)
                group.ApplyLayout(axis);
        for (var i = 0; i < rect.ChildCount; i++)
            if (rect.Child(i) is RectTransform { SceneObject.ActiveSelf: true } child)
                Apply(child, axis);
    }

    private static float Ask(RectTransform rect, Func<ILayoutElement, int, float> question, int axis)
    {
        var components = rect.SceneObject.ComponentList;
        var (size, priority) = (0f, int.MinValue);
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || !components[i].IsActive || element.LayoutPriority < priority)
                continue;
            var answer = question(element, axis);
            if (answer < 0)
                continue;
            size = element.LayoutPriority > priority ? answer : Math.Max(size, answer);
            priority = element.LayoutPriority;
        }
        return size;
    }
}
