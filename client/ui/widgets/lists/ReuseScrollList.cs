using System.Globalization;
using System.Numerics;
using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <summary>
/// A vertical list that has items only for the entries in view. Two spacers, "Start" and "End", take the room of those that
/// have left it, so that nothing moves when an item is put aside or used again.
/// </summary>
/// <remarks>The content hangs by the edge at which entry 0 stands, and its layout does not expand its children's heights.</remarks>
[ForScripts]
public abstract class ReuseScrollList : Behaviour
{
    /// <summary>World units by which two edges may differ and still count as level.</summary>
    private const float Tolerance = 0.1f;

    /// <summary>Frames that a screen gets to lay its view out.</summary>
    private const int MeasuringFrames = 4;

    private protected static readonly Action<ReuseScrollObject, object?> ToShow = static (item, index) => item.OnShow(index);

    /// <summary>The items in use, in the order of their entries.</summary>
    protected readonly LinkedList<ReuseScrollObject> list = [];

    protected RectTransform layout = null!, scrollRectBox = null!;
    protected VerticalLayoutGroup vertical_layout = null!;
    protected ScrollRect scrollRect = null!;
    protected LayoutElement start_element = null!, end_element = null!;
    protected ReuseScrollObject Template = null!;
    protected float scrollRectHight;
    protected Vector2 initPosi;

    private readonly Queue<ReuseScrollObject> pool = [];
    private readonly Vector3[] temp = new Vector3[4];
    private bool inited, caculateWorldCorner;
    private int caculateWorldCornerCount, viewVersion;

    /// <summary>The class of the items, derived from <see cref="ReuseScrollObject"/>. Items of an earlier one are dropped.</summary>
    [NoTemplate]
    public Type? ChildType
    {
        get;
        set
        {
            if (field != value)
                DropItems();
            field = value;
        }
    }

    public int totalCount { get; protected set; }

    /// <summary>Whether entry 0 stands at the bottom.</summary>
    protected abstract bool GrowsUpward { get; }

    protected Extent View { get; private set; }

    protected ReuseScrollObject First => list.First!.Value;

    protected ReuseScrollObject Last => list.Last!.Value;

    // While the view's edge lies in the gap to its neighbour an item stays: it would be asked for again at once.
    protected bool IsFirstOutOfView => Exceeds(View.Near, ExtentOf(First.R).Far) && (list.First!.Next is not { } next || !Exceeds(ExtentOf(next.Value.R).Near, View.Near));

    protected bool IsLastOutOfView => Exceeds(ExtentOf(Last.R).Near, View.Far) && (list.Last!.Previous is not { } before || Exceeds(ExtentOf(before.Value.R).Far, View.Far));

    private bool IsRoomBeforeFirst => First.Index > 0 && Exceeds(ExtentOf(First.R).Near, View.Near);

    // A list that ends just where its view does needs one more, or nothing could be scrolled to.
    private bool IsRoomAfterLast => Last.Index < totalCount - 1 && !Exceeds(ExtentOf(Last.R).Far, View.Far);

    /// <summary>The height of a rectangle together with everything active below it.</summary>
    public static float GetHeight(RectTransform rect) => rect.BoundsIn(rect).Size.Y;

    /// <summary>Gives the list its content, its view and what items are copied from; only the first call counts.</summary>
    public void Init(VerticalLayoutGroup layout, ScrollRect scrollRect, SceneObject tempalte)
    {
        if (inited)
            return;
        tempalte.SetActive(false);
        inited = true;
        (vertical_layout, this.layout, this.scrollRect) = (layout, layout.Rect, scrollRect);
        Template = new ReuseScrollObject { G = tempalte };
        MeasureViewAgain();

        start_element = MakeSpacer("Start");
        start_element.Transform.MoveFirst();
        end_element = MakeSpacer("End");
        scrollRectBox = scrollRect.SceneObject.UseRect();
        scrollRectHight = scrollRectBox.Size.Y;
        initPosi = this.layout.AnchoredPosition;
    }

    public abstract void SetTotalCount(int count, bool forceRefresh);

    /// <summary>Lets every item show its entry again.</summary>
    public abstract void RefreshData();

    /// <summary>Lets the item of that entry, if it has one, show it again.</summary>
    public void RefreshDataAtIndex(int index)
    {
        if (list.FirstOrDefault(item => item.Index == index) is { } found)
            ShowAgain(found);
    }

    /// <summary>Shows all entries again; the count is the owner's to change.</summary>
    public void DelAtIndex(int index) => RefreshData();

    /// <summary>Leaves no entries, and the content where it was at first.</summary>
    public virtual void Clear()
    {
        totalCount = 0;
        if (!inited)
            return;
        while (list.Count > 0)
            RemoveLast();
        ClearSpacers();
        scrollRect.PlaceContent(initPosi);
        Arrange();
    }

    /// <summary>Gives the view another height.</summary>
    public void ResizeHeight(int height)
    {
        scrollRectBox.SetSize(Axis.Vertical, height);
        scrollRectHight = height;
        MeasureViewAgain();
    }

    /// <summary>Whether there is room in the view for an entry that has no item.</summary>
    public bool NeedShowMore() => list.Count == 0 ? totalCount > 0 : IsRoomAfterLast || IsRoomBeforeFirst;

    protected override void OnLateUpdate()
    {
        // What is switched off is not laid out, and would have room for any number of items.
        if (inited && layout.SceneObject.ActiveInHierarchy && MeasureView())
            UpdateItems();
    }

    protected override void OnDestroy()
    {
        foreach (var item in list.Concat(pool))
            item.Dispose();
        list.Clear();
        pool.Clear();
    }

    /// <summary>Once a frame, when the view is known.</summary>
    protected abstract void UpdateItems();

    protected abstract void ShowAgain(ReuseScrollObject item);

    /// <summary>Lets an item fill itself for its entry. What it made for another one is replaced.</summary>
    private protected static void Fill(ReuseScrollObject item, Action<ReuseScrollObject, object?> fill)
    {
        item.BeginFilling();
        UILogicBase.Tell(item, item.Index, fill);
    }

    /// <summary>An item for a new copy of the template, not bound yet.</summary>
    protected virtual ReuseScrollObject NewItem(SceneObject clone) =>
        (ChildType is null ? null : ScriptObject.Instantiate(ChildType)) as ReuseScrollObject
        ?? throw new InvalidOperationException($"{SceneObject.Path}: {ChildType?.Name ?? "no class"} is no {nameof(ReuseScrollObject)}");

    /// <summary>Puts items and spacers into their places, for the tests that follow in the same frame.</summary>
    protected virtual void Arrange() => Layout.Rebuild(layout);

    /// <summary>Ends all items, the spares too, and leaves no entries. A list that has made none stays as it is.</summary>
    protected void DropItems()
    {
        if (list.Count + pool.Count == 0)
            return;
        Clear();
        while (pool.TryDequeue(out var item))
        {
            item.Dispose();
            Destroy(item.G);
        }
    }

    protected void MeasureViewAgain() => caculateWorldCorner = true;

    /// <summary>At each end, puts aside an item that has left the view and adds one where there is room.</summary>
    /// <remarks>One item always stays: it alone knows where in the entries the view is.</remarks>
    protected void RecycleOnce()
    {
        if (list.Count > 1 && IsFirstOutOfView)
            RemoveFirst();
        if (list.Count > 0 && IsRoomBeforeFirst && AddFirst(First.Index - 1) is { } first)
            TakeRoom(start_element, first);
        if (list.Count > 1 && IsLastOutOfView)
            RemoveLast();
        if (list.Count > 0 && IsRoomAfterLast && AddLast(Last.Index + 1) is { } last)
            TakeRoom(end_element, last);
    }

    /// <summary>Adds the item of an entry at the end; none when there is no such entry.</summary>
    protected ReuseScrollObject? AddLast(int index)
    {
        if (Show(index) is not { } item)
            return null;
        item.R.MoveLast();
        list.AddLast(item);
        end_element.Transform.MoveLast();
        Arrange();
        return item;
    }

    protected void RemoveLast()
    {
        var item = Last;
        list.RemoveLast();
        PutAside(item, end_element);
    }

    protected void ClearSpacers()
    {
        SetHeight(start_element, 0);
        SetHeight(end_element, 0);
    }

    protected static void SetHeight(LayoutElement spacer, float height)
    {
        height = Math.Max(0, height);
        if (spacer.PreferredHeight == height)
            return;
        spacer.PreferredHeight = height;
        spacer.SceneObject.Rect!.SizeDelta = new Vector2(0, height);
    }

    protected Extent ExtentOf(RectTransform rect)
    {
        rect.WorldCorners(temp);
        var (bottom, top) = (Math.Min(temp[0].Y, temp[1].Y), Math.Max(temp[0].Y, temp[1].Y));
        return GrowsUpward ? new Extent(bottom, top) : new Extent(-top, -bottom);
    }

    private static bool Exceeds(float a, float b) => a - b > Tolerance;

    /// <summary>Answers whether the view is known by now.</summary>
    private bool MeasureView()
    {
        // A window that pops up or slides in takes its view along.
        if (caculateWorldCorner || viewVersion != scrollRectBox.Version)
            (View, viewVersion) = (ExtentOf(scrollRectBox), scrollRectBox.Version);
        if (caculateWorldCorner && ++caculateWorldCornerCount < MeasuringFrames)
            return false;
        (caculateWorldCorner, caculateWorldCornerCount) = (false, 0);
        return true;
    }

    private ReuseScrollObject? AddFirst(int index)
    {
        if (Show(index) is not { } item)
            return null;
        item.R.MoveFirst();
        list.AddFirst(item);
        start_element.Transform.MoveFirst();
        Arrange();
        return item;
    }

    private void RemoveFirst()
    {
        var item = First;
        list.RemoveFirst();
        PutAside(item, start_element);
    }

    private ReuseScrollObject? Show(int index)
    {
        if (index < 0 || index >= totalCount)
            return null;
        var item = CreateNew();
        item.Index = index;
        item.G.Name = index.ToString(CultureInfo.InvariantCulture);
        Fill(item, ToShow);
        return item;
    }

    private ReuseScrollObject CreateNew()
    {
        if (pool.TryDequeue(out var spare))
        {
            spare.G.SetActive(true);
            return spare;
        }

        var clone = Template.G.Clone(layout.SceneObject);
        clone.Transform.LocalScale = Vector3.One;
        clone.Transform.Position = Template.G.Transform.Position;
        ReuseScrollObject item;
        try
        {
            item = NewItem(clone);
        }
        catch
        {
            Destroy(clone);
            throw;
        }

        clone.SetActive(true);
        item.G = clone;
        item.BecomeEntry();
        item.Init(clone);
        return item;
    }

    private void PutAside(ReuseScrollObject item, LayoutElement spacer)
    {
        SetHeight(spacer, spacer.PreferredHeight + RoomOf(item));
        UILogicBase.Tell(item, null, static (item, _) => item.OnHide());
        item.G.SetActive(false);
        pool.Enqueue(item);
    }

    private void TakeRoom(LayoutElement spacer, ReuseScrollObject item)
    {
        if (spacer.PreferredHeight <= 0)
            return;
        SetHeight(spacer, spacer.PreferredHeight - RoomOf(item));
        Arrange();
    }

    /// <summary>What the layout gives the item: a badge that sticks out takes no room, the gap to the next item does.</summary>
    private float RoomOf(ReuseScrollObject item) => item.R.Size.Y + vertical_layout.Spacing;

    private LayoutElement MakeSpacer(string name)
    {
        var spacer = new SceneObject(name, layout.SceneObject, rect: true).Add<LayoutElement>();
        SetHeight(spacer, 0);
        return spacer;
    }

    /// <summary>Where something begins and ends in the world, measured in the direction in which the list grows.</summary>
    protected readonly record struct Extent(float Near, float Far);
}
