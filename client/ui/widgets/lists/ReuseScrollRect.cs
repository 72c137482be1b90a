using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The recycling list that has entry 0 at the top.</summary>
[ForScripts]
public class ReuseScrollRect : ReuseScrollList
{
    private const int maxTryCount = 20;

    /// <summary>Units a second that the way to the end takes at least, and the shortest step on it, which counts when time stands still.</summary>
    private const float MinSpeed = 750, MinStep = 25;

    /// <summary>Units of a step once the last entry has its item.</summary>
    private const float LastStep = 10;

    /// <summary>A longer way to the end goes on in the next frame.</summary>
    private const int MaxStepsPerFrame = 200;

    private bool moveBottom;
    private int tryCount;

    protected override bool GrowsUpward => false;

    /// <summary>With fewer entries the list begins at its top again; with more, it keeps its place.</summary>
    /// <param name="forceRefresh">Whether the items of a list that grows show their entries again.</param>
    public override void SetTotalCount(int count, bool forceRefresh)
    {
        var isSame = count == totalCount;
        if (count < totalCount)
            Clear();
        totalCount = count;
        if (isSame || forceRefresh)
            RefreshData();
    }

    public override void RefreshData()
    {
        foreach (var item in list.ToArray())
            ShowAgain(item);
    }

    /// <summary>Goes to the last entry in one of the next frames.</summary>
    public void MoveToBottom()
    {
        if (totalCount <= 0)
            return;
        moveBottom = true;
        MeasureViewAgain();
    }

    protected override void UpdateItems()
    {
        // An entry in view may have grown.
        ResizeLayout();
        Fill();
        if (!moveBottom)
            return;
        for (var steps = 0; !ToButtom(); steps++)
        {
            Fill();
            if (steps == MaxStepsPerFrame)
                return;
        }

        moveBottom = false;
        RestOnLastEntry();
        scrollRectBox.AnchoredPosition -= new Vector2(0, 0.01f);
    }

    protected override void ShowAgain(ReuseScrollObject item)
    {
        UILogicBase.Tell(item, null, static (item, _) => item.OnHide());
        Fill(item, ToShow);
    }

    protected override void Arrange()
    {
        base.Arrange();
        ResizeLayout();
    }

    private void Fill()
    {
        tryCount = 0;
        while (NeedShowMore())
            Refresh();
    }

    private void Refresh()
    {
        do
        {
            if (list.Count == 0)
                AddLast(0);
            RecycleOnce();
        }
        while (!AllVisible());
    }

    private bool AllVisible() => ++tryCount > maxTryCount || list.Count == 0 || !(IsFirstOutOfView || IsLastOutOfView);

    /// <summary>Makes the content as high as what stands in it, and at least as high as the view.</summary>
    private void ResizeLayout()
    {
        var height = Math.Max(scrollRectHight, vertical_layout.PreferredSize(Axis.Vertical));
        if (height == layout.Size.Y)
            return;
        layout.SetSize(Axis.Vertical, height);
        Layout.Rebuild(layout);
    }

    /// <summary>Takes a step towards the end, or answers that it is reached.</summary>
    private bool ToButtom()
    {
        if (list.Count == 0)
            return true;
        var step = LastStep;
        if (Last.Index + 1 < totalCount)
        {
            // Faster the further it has come, but never by more than the view can show.
            float passed = totalCount == list.Count ? 0 : Last.Index;
            step = Math.Max(MinStep, Math.Min(Time.Delta * Math.Max(passed * passed, MinSpeed), scrollRectHight));
        }
        else if (ExtentOf(Last.R).Far <= View.Far)
        {
            return true;
        }

        layout.AnchoredPosition += new Vector2(0, step);
        return false;
    }

    /// <summary>Takes back what the last step went too far.</summary>
    private void RestOnLastEntry()
    {
        var end = initPosi.Y + Math.Max(0, layout.Size.Y - scrollRectBox.Size.Y);
        layout.AnchoredPosition = layout.AnchoredPosition with { Y = Math.Min(layout.AnchoredPosition.Y, end) };
        scrollRect.StopMovement();
        Fill();
    }
}
