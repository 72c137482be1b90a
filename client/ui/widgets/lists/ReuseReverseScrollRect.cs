using Stage;

namespace BrixGame;

/// <summary>The recycling list that has entry 0 at the bottom, as a chat has its newest line. It gains an item a frame at each end.</summary>
/// <remarks>Its content is turned upside down and fits its own height; the template is turned back.</remarks>
[ForScripts]
public class ReuseReverseScrollRect : ReuseScrollList
{
    /// <summary>How many items an empty list gets at once.</summary>
    private const int FirstFilling = 7;

    /// <summary>Makes the items, in place of <see cref="ReuseScrollList.ChildType"/>.</summary>
    /// <remarks>The items of an earlier owner leave with their factory.</remarks>
    [NoTemplate]
    public Func<ReuseScrollObject>? CreateNewObj
    {
        get;
        set
        {
            if (field != value)
                DropItems();
            field = value;
        }
    }

    protected override bool GrowsUpward => true;

    /// <summary>The list keeps its place, and its items always show their entries again.</summary>
    public override void SetTotalCount(int count, bool forceRefresh)
    {
        totalCount = count;
        RefreshData();
    }

    public override void RefreshData()
    {
        if (list.Count == 0)
            return;
        while (list.Count > 0 && Last.Index >= totalCount)
            RemoveLast();
        if (list.Count == 0)
        {
            ClearSpacers();
            scrollRect.PlaceContent(initPosi);
        }

        foreach (var item in list.ToArray())
            ShowAgain(item);
    }

    public override void Clear()
    {
        MeasureViewAgain();
        base.Clear();
    }

    /// <summary>Nothing to do: the list begins at its bottom.</summary>
    public void MoveToBottom()
    {
    }

    /// <summary>Nothing to do: new entries come with <see cref="SetTotalCount"/>.</summary>
    public void AddNew()
    {
    }

    /// <summary>Nothing to do: the order is the owner's.</summary>
    public void Reverse()
    {
    }

    protected override void UpdateItems()
    {
        if (list.Count == 0)
        {
            for (var index = 0; index < FirstFilling; index++)
                AddLast(index);
        }

        RecycleOnce();
        // Entries may have changed their heights, or gone, while a spacer stood for them.
        if (list.Count > 0 && First.Index == 0)
            SetHeight(start_element, 0);
        if (list.Count > 0 && Last.Index + 1 == totalCount)
            SetHeight(end_element, 0);
    }

    protected override void ShowAgain(ReuseScrollObject item) => Fill(item, static (item, _) => item.OnRefresh(item.Index));

    protected override ReuseScrollObject NewItem(SceneObject clone)
    {
        clone.Transform.Rotation = Template.G.Transform.Rotation;
        if (CreateNewObj is null)
            return base.NewItem(clone);
        return CreateNewObj() ?? throw new InvalidOperationException($"{SceneObject.Path}: {nameof(CreateNewObj)} made no item");
    }
}
