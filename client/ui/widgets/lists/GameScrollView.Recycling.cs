using Stage;

namespace BrixGame;

/// <content>The view as a recycling list. Until <see cref="SetCyclorectView()"/> is called, all of this does nothing.</content>
public partial class GameScrollView
{
    private bool isCyclorectView;
    private Cyclorect? cyclorectView;

    public float elasticity { get => cyclorectView?.Elasticity ?? 0; set => cyclorectView?.Elasticity = value; }

    /// <summary>Puts a <see cref="Cyclorect"/> in the place of the scroll rect.</summary>
    public void SetCyclorectView()
    {
        isCyclorectView = true;
        ConvertToCyclorect();
    }

    public void SetCyclorectView(Cyclorect.VoidDelegate refresh)
    {
        SetCyclorectView();
        RefreshListener(refresh);
    }

    /// <summary>Sets who lets a cell show an entry; entries count from 1.</summary>
    public void RefreshListener(Cyclorect.VoidDelegate refresh) => cyclorectView?.SetUpdateListener(refresh);

    /// <summary>Sets who makes the widget of a new cell.</summary>
    public void SetCreateCompoent(Cyclorect.CreateUIComponent factory) => cyclorectView?.createComponent = factory;

    public void SetCreateComponent<T>() where T : GameUIComponent, new() => cyclorectView?.createComponent = cyclorectView.Make<T>;

    /// <summary>Sets the number of entries, and goes back to the first.</summary>
    public void LEnsureSize(int count)
    {
        if (cyclorectView is not { } list)
            return;
        var before = list.totalCount;
        list.totalCount = count;
        if (before > 0)
            list.RefillCells();
    }

    public void LEnsureSize(int count, Cyclorect.VoidDelegate refresh)
    {
        RefreshListener(refresh);
        LEnsureSize(count);
    }

    /// <summary>Counts one more entry, which stands before those in view.</summary>
    public void AddEnd()
    {
        if (cyclorectView is not { } list)
            return;
        list.totalCount++;
        list.ForceAddNewAtStart();
    }

    public void RefreshCells() => cyclorectView?.RefreshCells();

    private void ConvertToCyclorect()
    {
        if (!isCyclorectView || scrollView is not { } plain)
            return;
        scrollView = null;
        cyclorectView = plain as Cyclorect ?? Replace(plain);
    }

    private static Cyclorect Replace(ScrollRect plain)
    {
        Cyclorect list = plain.ScrollsVertically ? plain.SceneObject.Add<CyclorectVertical>() : plain.SceneObject.Add<CyclorectHorizontal>();
        list.ScrollsVertically = plain.ScrollsVertically;
        list.ScrollsHorizontally = plain.ScrollsHorizontally;
        list.Content = plain.Content;
        list.Movement = plain.Movement;
        list.Elasticity = plain.Elasticity;
        list.HasInertia = plain.HasInertia;
        list.DecelerationRate = plain.DecelerationRate;
        list.ScrollSensitivity = plain.ScrollSensitivity;
        list.Viewport = plain.Viewport;
        (list.HorizontalScrollbar, plain.HorizontalScrollbar) = (plain.HorizontalScrollbar, null);
        (list.VerticalScrollbar, plain.VerticalScrollbar) = (plain.VerticalScrollbar, null);
        list.HorizontalScrollbarVisibility = plain.HorizontalScrollbarVisibility;
        list.VerticalScrollbarVisibility = plain.VerticalScrollbarVisibility;
        list.HorizontalScrollbarSpacing = plain.HorizontalScrollbarSpacing;
        list.VerticalScrollbarSpacing = plain.VerticalScrollbarSpacing;
        list.OnInit();
        StageObject.Destroy(plain);
        return list;
    }
}
