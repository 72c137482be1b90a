using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <content>A list of more items than fit on the tray, turned page by page.</content>
public partial class OperationBase
{
    private const float SnapTime = 0.2f;

    public string ScrollViewStr = "";

    /// <summary>How far the last page is moved in.</summary>
    public float layoutOffset = 12;

    /// <summary>Whether a drag to the side turns the pages.</summary>
    public bool isScrollViewDrag;

    /// <summary>Another page has come into place.</summary>
    public SafeAction<int> ScrollViewPageChange;

    private GameScrollView? mScrollView;
    private TweenPosition? scrollTweenPosition;
    private Vector2 DragStartPosition;

    /// <summary>The width of a page in canvas units.</summary>
    public float OnePageWidth { get; private set; }

    /// <summary>Whether the present drag turns the pages instead of moving an item.</summary>
    public bool IsInScrollDraging { get; set; }

    public void ScrollViewInit(string id, float pageWidth)
    {
        ScrollViewStr = id;
        mScrollView = Make<GameScrollView>(id);
        isScrollViewDrag = false;
        OnePageWidth = pageWidth;
        scrollTweenPosition = mScrollView!.GetRectTransform().SceneObject.Add<TweenPosition>();
        scrollTweenPosition.Enabled = false;
    }

    public void ResetScrollViewPos(int width) => mScrollView!.ResetScrollViewPos(width);

    /// <summary>Lets the list glide to the page that the finger has turned to.</summary>
    public virtual void ScrollViewDragEnd(Vector2 delta)
    {
        var content = mScrollView!.GetRectTransform();
        var origin = mScrollView.GetScrollRectOriPos();
        if (content.Size.X <= OnePageWidth)
        {
            content.AnchoredPosition = origin;
            return;
        }

        var from = content.AnchoredPosition3D;
        var page = PageAt(from.X, content.Size.X, origin.X, out var x);
        content.AnchoredPosition = new Vector2(x, origin.Y);
        ScrollViewPageChange.SafeInvoke(page);

        (scrollTweenPosition!.from, scrollTweenPosition.to) = (from, content.AnchoredPosition3D);
        scrollTweenPosition.duration = SnapTime;
        scrollTweenPosition.ResetToBeginning();
        scrollTweenPosition.PlayForward();
    }

    /// <summary>The page that a list lets go at a place comes to rest on, and the place of that page.</summary>
    private int PageAt(float x, float width, float origin, out float rest)
    {
        var view = mScrollView!.Widget!.Size.X;
        if (x > origin)
        {
            rest = origin;
            return 0;
        }

        int page;
        if (x < view / 2 - width / 2 - OnePageWidth / 2)
        {
            page = (int)width / (int)OnePageWidth;
            rest = layoutOffset + width / 2 - page * OnePageWidth - view / 2;
            return page;
        }

        // Counted in half pages from the first: the odd ones lie on the way to the next page.
        var halves = (int)(width / 2 - x - view / 2) / (int)(OnePageWidth / 2);
        if (DragStartPosition.X > x)
        {
            halves |= 1;
            if (OnePageWidth * ((halves + 1) / 2) > width)
                halves--;
        }
        else if (halves % 2 == 1)
        {
            halves--;
        }

        page = (halves + 1) / 2;
        rest = width / 2 - page * OnePageWidth - view / 2;
        return page;
    }

    private bool StartsScrolling(Vector2 delta)
    {
        IsInScrollDraging = isScrollViewDrag && Math.Abs(delta.X) > Math.Abs(delta.Y);
        if (IsInScrollDraging)
            DragStartPosition = mScrollView!.GetRectTransform().AnchoredPosition;
        return IsInScrollDraging;
    }
}
