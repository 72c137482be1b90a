using System.Numerics;
using Stage;

namespace BrixGame;

/// <content>A plain vertical list that is pulled past one of its ends asks for the page of entries before or after.</content>
public partial class GameScrollView
{
    /// <summary>Canvas units by which the list is pulled down for the page before.</summary>
    private const float PullDown = 100;

    /// <summary>Canvas units by which the list is pulled up for the next page.</summary>
    public int TriggerOffset = 100;

    private Anchor anchor;
    private RefreshDir refreshDir;
    private Action<float>? RefreshAction;
    private bool _isDragOutRefresh;
    private RectTransform? content;
    private float scrollViewLimit;
    private int PageIndex = -1, PageCount, totalDataCount = -1;

    public enum Anchor
    {
        NONE,
        Hor_LEFT,
        Hor_CENTER,
        Hor_RIGHT,
        Ver_TOP,
        Ver_CENTER,
        Ver_BOTTOM,
    }

    public enum RefreshDir
    {
        None,
        UP,
        DOWN,
    }

    /// <summary>Whether pulling asks for pages.</summary>
    public bool IdDragOutRefresh
    {
        get => _isDragOutRefresh;
        set
        {
            if (isCyclorectView || value == _isDragOutRefresh)
                return;
            _isDragOutRefresh = value;
            if (value)
            {
                InitDragOutRefresh();
                return;
            }

            RemoveDragCallBack(OnDrag);
            RemoveDragEndCallBack(OnDragEnd);
        }
    }

    /// <summary>Says which page is shown and how many entries a page has, and lets pulling ask for others.</summary>
    public void SetRefreshInfo(int pageIndex, int pageCount)
    {
        (PageIndex, PageCount) = (pageIndex, pageCount);
        IdDragOutRefresh = true;
    }

    /// <summary>Says how many entries all pages have; until then there is always a next page.</summary>
    public void SetTotalDataCount(int count) => totalDataCount = count;

    /// <summary>Calls with the index of the first entry of a page that is asked for.</summary>
    public void AddRefreshCallBack(Action<float> action) => RefreshAction += action;

    private void InitDragOutRefresh()
    {
        content = Active.Content!;
        AddDragCallBack(OnDrag);
        AddDragEndCallBack(OnDragEnd);

        var isHorizontal = Active.ScrollsHorizontally;
        var axis = isHorizontal ? Axis.Horizontal : Axis.Vertical;
        scrollViewLimit = Active.SceneObject.UseRect().Size[axis];
        anchor = content.AnchorMin[axis] switch
        {
            0 => isHorizontal ? Anchor.Hor_LEFT : Anchor.Ver_TOP,
            0.5f => isHorizontal ? Anchor.Hor_CENTER : Anchor.Ver_CENTER,
            1 => isHorizontal ? Anchor.Hor_RIGHT : Anchor.Ver_BOTTOM,
            _ => anchor,
        };
    }

    private void OnDrag(SceneObject go, Vector2 delta, Vector2 position)
    {
        if (anchor is not (Anchor.Ver_TOP or Anchor.Ver_CENTER or Anchor.Ver_BOTTOM))
            return;
        var y = content!.AnchoredPosition.Y - (anchor == Anchor.Ver_CENTER ? scrollViewLimit / 2 : 0);
        if (y < -PullDown)
            refreshDir = RefreshDir.UP;
        else
            refreshDir = y + scrollViewLimit - content.SizeDelta.Y > TriggerOffset ? RefreshDir.DOWN : RefreshDir.None;
    }

    private void OnDragEnd(SceneObject go, Vector2 position)
    {
        var asked = refreshDir;
        refreshDir = RefreshDir.None;
        if (asked == RefreshDir.DOWN && (totalDataCount < 0 || (PageIndex + 1) * PageCount < totalDataCount))
            PageIndex++;
        else if (asked == RefreshDir.UP && PageIndex >= 1)
            PageIndex--;
        else
            return;
        RefreshAction?.Invoke(PageIndex * PageCount);
    }
}
