using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>
/// A scroll rect for long lists and grids. Its content holds only the cells in view and a margin: rows are added at the end
/// that comes into view and given back at the other, and the content is shifted so that nothing seems to move.
/// </summary>
/// <remarks>The content has a layout group, fits its own size, and has the cell "Template" as its first child. A vertical scrollbar runs from top to bottom.</remarks>
[ForScripts]
public abstract partial class Cyclorect : ScrollRect
{
    /// <summary>Makes the widget of a new cell.</summary>
    public delegate GameUIComponent CreateUIComponent(SceneObject cell);

    /// <summary>Lets a cell show an entry; entries count from 1.</summary>
    public delegate void VoidDelegate(GameUIComponent cell, int number);

    public delegate string templateNameDelegate(int index);

    public delegate int templateCountDelegate(int index);

    /// <summary>While set, refilling gives all cells back instead of letting them show other entries.</summary>
    [NoTemplate] public templateNameDelegate? templateNameFunc;

    /// <summary>Negative for a list without ends.</summary>
    public int totalCount;

    /// <summary>How far the content may reach beyond the view before a row is given back; grows with the rows.</summary>
    public float threshold = 100;

    /// <summary>Whether the list begins with its last entries in view.</summary>
    public bool reverseDirection;

    public float rubberScale = 1;

    /// <summary>The cells show the entries from this index on, in their order, up to the one before <see cref="itemTypeEnd"/>.</summary>
    protected int itemTypeStart, itemTypeEnd;

    private float m_ContentSpacing = -1;
    private int m_ContentConstraintCount;
    private GridLayoutGroup? m_GridLayout;
    private float oldContentX, oldContentY;

    /// <summary>Which way the entries follow each other on their axis: -1 downwards, 1 to the right.</summary>
    protected abstract int directionSign { get; }

    protected override float RubberScale => rubberScale;

    protected int CellsPerRow
    {
        get
        {
            if (m_ContentConstraintCount > 0)
                return m_ContentConstraintCount;
            var grid = Content?.Get<GridLayoutGroup>();
            if (grid?.Constraint == GridConstraint.Flexible)
                Log.Warn("[Cyclorect] Flexible not supported yet");
            return m_ContentConstraintCount = grid?.ConstraintCount ?? 1;
        }
    }

    /// <summary>Whether the content is turned upside down.</summary>
    protected bool IsFlipped => MathF.Abs(Content!.LocalRotation.W) < MathF.Cos(MathF.PI / 4);

    private int ListAxis => directionSign < 0 ? Axis.Vertical : Axis.Horizontal;

    private bool IsEndless => totalCount < 0;

    private float ContentSpacing
    {
        get
        {
            if (m_ContentSpacing >= 0)
                return m_ContentSpacing;
            m_GridLayout = Content!.Get<GridLayoutGroup>();
            return m_ContentSpacing = m_GridLayout is { } grid ? MathF.Abs(GetDimension(grid.Spacing)) : Content.Get<LinearLayoutGroup>()?.Spacing ?? 0;
        }
    }

    /// <summary>Gives all cells back, and leaves no entries and the content at its start.</summary>
    public void ClearCells()
    {
        itemTypeStart = itemTypeEnd = totalCount = 0;
        while (LastCell() is { } cell)
            ReturnObjectAndSendMessage(cell);
        CacheChildDic.Clear();
        if (template is not null)
            GoToStart();
    }

    /// <summary>Lets the cells show their entries again; those beyond the count are given back.</summary>
    public void RefreshCells()
    {
        if (!IsActive)
            return;
        // The entries in view may all have gone.
        if (!IsEndless && itemTypeStart >= totalCount)
            itemTypeStart = Math.Max(0, totalCount - 1) / CellsPerRow * CellsPerRow;
        ShowFrom(itemTypeStart);
    }

    /// <summary>Begins anew with the entry of that index at the start of the view.</summary>
    public void RefillCells(int startIdx = 0)
    {
        if (Content is null)
            return;
        while (templateNameFunc is not null && LastCell() is { } cell)
            ReturnObjectAndSendMessage(cell);
        ShowFrom(reverseDirection ? totalCount - startIdx : startIdx);
        GoToStart();
    }

    /// <summary>Makes room for an entry that the owner has put before those in view, and has counted already.</summary>
    public void ForceAddNewAtStart()
    {
        var added = IsEndless ? CellsPerRow : Math.Min(CellsPerRow, totalCount - itemTypeEnd);
        if (added <= 0)
            return;
        var size = AddFirstCells(itemTypeStart, added);
        // The others have moved up by as many entries.
        ShowFrom(itemTypeStart, skipped: added);
        if (!reverseDirection)
            ShiftContent(GetVector(size));
    }

    /// <summary>The room that a cell takes along the list.</summary>
    protected abstract float GetSize(RectTransform cell);

    protected abstract float GetDimension(Vector2 vector);

    /// <summary>The way that makes room of that size at the start.</summary>
    protected abstract Vector2 GetVector(float size);

    protected float SizeAlong(RectTransform cell, int axis) => ContentSpacing + (m_GridLayout?.CellSize ?? cell.Size)[axis];

    protected override void OnStart()
    {
        var wanted = directionSign < 0 ? GridConstraint.FixedColumnCount : GridConstraint.FixedRowCount;
        if (Content?.Get<GridLayoutGroup>() is { } grid && grid.Constraint != wanted)
            Log.Error($"[Cyclorect] {SceneObject.Path}: unsupported grid constraint {grid.Constraint}");
    }

    protected override void OnLateUpdate()
    {
        if (Content is { IsDestroyed: false } content)
            content.AnchoredPosition = Locked(content.AnchoredPosition);
        base.OnLateUpdate();
    }

    protected override void SetContentAnchoredPosition(Vector2 position) => base.SetContentAnchoredPosition(Locked(position));

    /// <summary>Adds a row at the end, or that many cells. Answers whether there were entries for it.</summary>
    protected bool NewItemAtEnd(int forceAdd = 0)
    {
        var added = forceAdd > 0 ? forceAdd : CellsPerRow;
        if (!IsEndless)
            added = Math.Min(added, totalCount - itemTypeEnd);
        if (added <= 0)
            return false;
        RectTransform cell;
        do
            cell = InstantiateNextItem(itemTypeEnd++);
        while (--added > 0);

        var size = MeasureNew(cell);
        if (reverseDirection)
            Shift(-size);
        return true;
    }

    protected bool NewItemAtStart()
    {
        if (!IsEndless && itemTypeStart < CellsPerRow)
            return false;
        itemTypeStart -= CellsPerRow;
        var size = AddFirstCells(itemTypeStart, CellsPerRow);
        if (!reverseDirection)
            Shift(size);
        return true;
    }

    protected bool DeleteItemAtStart()
    {
        if (!IsEndless && itemTypeEnd >= totalCount - 1)
            return false;
        var size = 0f;
        for (var i = 0; i < CellsPerRow && FirstCell() is { } cell; i++)
        {
            size = Math.Max(size, GetSize(cell));
            ReturnObjectAndSendMessage(cell);
            itemTypeStart++;
        }

        if (!reverseDirection)
            Shift(-size);
        return size > 0;
    }

    protected bool DeleteItemAtEnd()
    {
        if (!IsEndless && itemTypeStart < CellsPerRow)
            return false;
        var size = 0f;
        while (LastCell() is { } cell)
        {
            size = Math.Max(size, GetSize(cell));
            ReturnObjectAndSendMessage(cell);
            if (--itemTypeEnd % CellsPerRow == 0)
                break;
        }

        if (reverseDirection)
            Shift(size);
        return size > 0;
    }

    /// <summary>Puts cells for the entries from an index on before all others, and answers the size of their row.</summary>
    private float AddFirstCells(int index, int count)
    {
        RectTransform cell;
        do
        {
            cell = InstantiateNextItem(index + --count);
            cell.MoveFirst();
        }
        while (count > 0);

        return MeasureNew(cell);
    }

    /// <summary>The size of a new cell's row; all cells of a grid are alike.</summary>
    private float MeasureNew(RectTransform cell)
    {
        // Its size follows from what it has just been given to show.
        Layout.Rebuild(Content!);
        var size = GetSize(cell);
        // A row that was given back must not leave the room that asks for it again.
        if (threshold < size + 1)
            threshold = Math.Max(size * 1.1f, size + 1);
        return size;
    }

    /// <summary>Lets the cells stand for the entries from an index on, and gives back those for which there are none.</summary>
    /// <param name="skipped">Cells that show the right entries already.</param>
    private void ShowFrom(int index, int skipped = 0)
    {
        (itemTypeStart, itemTypeEnd) = (index, index + skipped);
        foreach (var cell in Cells().Skip(skipped))
        {
            if (IsEndless || itemTypeEnd < totalCount)
                SendMessageToNewObject(CacheChildDic[cell.SceneObject], itemTypeEnd++);
            else
                ReturnObjectAndSendMessage(cell);
        }
    }

    private void GoToStart() => PlaceContent(directionSign < 0 ? new Vector2(oldContentX, 0) : new Vector2(0, oldContentY));

    private void Shift(float size) => ShiftContent(GetVector(IsFlipped ? -size : size));

    private Vector2 Locked(Vector2 position) => new(ScrollsHorizontally ? position.X : oldContentX, ScrollsVertically ? position.Y : oldContentY);
}
