/*
 * Builds a scene with one scrolling list in it, so that tests can drive four kinds of list through
 * the same calls. The constructor makes view, content and template, then sets up either a
 * GameScrollView or a ReuseScrollList, so just one of Widget and items is there. SetCount and
 * Refresh go to whichever it is. The list fills itself with Entry objects, which note the index
 * they were last given; Entries and Place read back which of them stand where.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

/// <summary>One of the recycling lists in a view of 400 x 600 units, with entries of mixed heights that know their numbers.</summary>
public sealed class LongList
{
    public const float ViewHeight = 600, Gap = 6;

    private readonly ReuseScrollList? items;

    public LongList(SceneObject canvas, Kind kind)
    {
        // MakeContent reads Type and View, so both must be set before it is called.
        Type = kind;
        View = new SceneObject("View", canvas, rect: true).Rect!;
        View.SizeDelta = new Vector2(400, ViewHeight);
        View.SceneObject.Add<Image>();
        View.SceneObject.Add<RectClip>();
        Content = MakeContent();
        var scroll = View.SceneObject.Add<ScrollRect>();
        (scroll.Content, scroll.ScrollsHorizontally) = (Content, false);

        var template = new SceneObject("Template", Content.SceneObject, rect: true);
        // The content from below is turned by 180 degrees. The same turn on the template adds up
        // to 360, so its entries stand upright.
        template.Transform.LocalRotation = Content.LocalRotation;
        template.Add<Image>();
        template.Add<LayoutElement>();
        if (kind is Kind.Cells or Kind.Grid)
        {
            Widget = GameUIComponent.Make<GameScrollView>(View.SceneObject, null, null)!;
            // Cells are numbered from 1 and entries from 0, so cell 1 shows entry 0.
            Widget.SetCyclorectView((cell, number) => cell.OnShow(number - 1));
            Widget.SetCreateComponent<Entry>();
            return;
        }

        items = kind == Kind.Items ? View.SceneObject.Add<ReuseScrollRect>() : View.SceneObject.Add<ReuseReverseScrollRect>();
        items.ChildType = typeof(Entry);
        items.Init(Content.Get<VerticalLayoutGroup>()!, scroll, template);
    }

    public enum Kind
    {
        Cells,
        Grid,
        Items,
        ItemsFromBelow,
    }

    public Kind Type { get; }

    public RectTransform View { get; }

    public RectTransform Content { get; }

    public GameScrollView? Widget { get; }

    public ScrollRect Scroll => View.Get<ScrollRect>()!;

    public int Columns => Type == Kind.Grid ? 4 : 1;

    /// <summary>The entries that have an object, in the order of the objects.</summary>
    public List<Entry> Entries => [.. Content.SceneObject.GetAllInChildren<ComParameter>().Select(static record => (Entry)record.parameter!)];

    public void SetCount(int count)
    {
        items?.SetTotalCount(count, forceRefresh: false);
        Widget?.LEnsureSize(count);
    }

    /// <summary>Shows the entries in view again.</summary>
    public void Refresh()
    {
        items?.RefreshData();
        Widget?.RefreshCells();
    }

    /// <summary>The way of the content that brings later entries into view.</summary>
    public Vector2 Along(float length) => new(0, Type == Kind.ItemsFromBelow ? -length : length);

    /// <summary>How far an entry begins and ends from the edge of the view at which entry 0 stands.</summary>
    public (float Near, float Far) Place(Entry entry)
    {
        // Heights count from the middle of the view, hence the half of ViewHeight. A box from 194
        // to 294 has Near 300 - 294 = 6 and Far 106; counted from below it has 494 and 594.
        var box = entry.Widget!.BoundsIn(View);
        return Type == Kind.ItemsFromBelow ? (box.Min.Y + ViewHeight / 2, box.Max.Y + ViewHeight / 2) : (ViewHeight / 2 - box.Max.Y, ViewHeight / 2 - box.Min.Y);
    }

    private RectTransform MakeContent()
    {
        var content = new SceneObject("Content", View.SceneObject, rect: true).Rect!;
        // From below, the turn about the pivot puts the content's top on the lower edge of the
        // view, and it grows upwards from there.
        var edge = new Vector2(0.5f, Type == Kind.ItemsFromBelow ? 0 : 1);
        content.SetAnchors(edge, edge);
        (content.Pivot, content.SizeDelta) = (new Vector2(0.5f, 1), new Vector2(400, 0));
        if (Type == Kind.ItemsFromBelow)
            content.LocalEuler = new Vector3(0, 0, 180);
        if (Type != Kind.Items)
            content.SceneObject.Add<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;

        if (Type == Kind.Grid)
        {
            // Four cells of 94 with three gaps of 6 take 394 of the 400 units. The 4 must agree
            // with Columns, from which the tests work out their limits.
            var grid = content.SceneObject.Add<GridLayoutGroup>();
            (grid.Constraint, grid.ConstraintCount, grid.CellSize, grid.Spacing) = (GridConstraint.FixedColumnCount, 4, new Vector2(94), new Vector2(Gap));
        }
        else
        {
            var column = content.SceneObject.Add<VerticalLayoutGroup>();
            (column.Spacing, column.ControlsWidth, column.ControlsHeight, column.ExpandsHeight) = (Gap, true, true, false);
        }

        return content;
    }

    public sealed class Entry : ReuseScrollObject
    {
        public int Shown { get; private set; }

        public List<int> Taps { get; } = [];

        /// <summary>What a second widget on the same object has heard.</summary>
        public List<int> PictureTaps { get; } = [];

        public override void OnShow(object? param)
        {
            if (param is int index)
                OnRefresh(index);
        }

        public override void OnRefresh(int index)
        {
            Shown = index;
            // Heights run from 60 to 160: entry 0 gets 60, entry 1 gets 97 and entry 3 gets 60 +
            // 111 % 101 = 70.
            GetComponent<LayoutElement>()!.PreferredHeight = 60 + index * 37 % 101;
            // This runs again whenever the object takes on an index, so a callback left from an
            // earlier index would show up as a second tap.
            LMakeGameUIComponent("this")!.AddClickCallBack(_ => Taps.Add(index));
            LMakeGameImage("this")!.AddClickCallBack(_ => PictureTaps.Add(index));
        }

        /// <summary>
        /// Entries finds its way from the scene objects back to the entries through this record.
        /// </summary>
        protected override void OnInit() => ComParameter.Get(sceneObject!).parameter = this;
    }
}
