using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A view of something larger, which fingers and others may move. It can be turned into a recycling list, once and for all.</summary>
[ForScripts]
public partial class GameScrollView : GameUIComponent
{
    private ScrollRect? scrollView;
    private RectTransform? rectTransform;
    private Vector2 SaveOriginPoint;
    private Action<float, float>? onValueChangeAction;
    private ControlHandlers<Vector2>? changed;

    /// <summary>From 0 at the bottom to 1 at the top; a recycling list counts from its first entry.</summary>
    public float VerticalValue { get => Active.VerticalNormalizedPosition; set => Active.VerticalNormalizedPosition = value; }

    public float HorizontalValue { get => Active.HorizontalNormalizedPosition; set => Active.HorizontalNormalizedPosition = value; }

    public float VerticalVelocity => Active.Velocity.Y;

    private ScrollRect Active => cyclorectView ?? scrollView ?? throw new InvalidOperationException($"{sceneObject?.Path} does not scroll");

    private float TopValue => Active is Cyclorect ? 0 : 1;

    private RectTransform CacheRectTransform => rectTransform ??= sceneObject!.Transform.Child(0).SceneObject.UseRect();

    /// <summary>What is moved: the first child.</summary>
    public RectTransform GetRectTransform() => CacheRectTransform;

    /// <summary>Where the content lies when the list is at its beginning.</summary>
    public Vector2 GetScrollRectOriPos()
    {
        if (SaveOriginPoint == Vector2.Zero)
            SaveOriginPoint = CacheRectTransform.AnchoredPosition;
        return SaveOriginPoint;
    }

    /// <summary>Centres a view that is narrower than the given width, and takes the content's place as its beginning.</summary>
    public void ResetScrollViewPos(int layoutWidth)
    {
        var content = CacheRectTransform;
        var width = Widget!.SizeDelta.X;
        if (width <= layoutWidth)
        {
            if (content.Pivot != new Vector2(0.5f))
                return;
            content.AnchoredPosition = content.AnchoredPosition with { X = (layoutWidth - width) / 2 };
        }

        SaveOriginPoint = content.AnchoredPosition;
    }

    /// <summary>Moves the content by a way.</summary>
    public void SrollViewMove(float x, float y) => CacheRectTransform.AnchoredPosition += new Vector2(x, y);

    public void SrollViewMoveTo(float x, float y) => CacheRectTransform.AnchoredPosition = new Vector2(x, y);

    public void ScrollTo(float x, float y) => (VerticalValue, HorizontalValue) = (y, x);

    public void ScrllToTop() => ScrollTo(0, TopValue);

    public void ScrollToBottom() => ScrollTo(1, 1 - TopValue);

    /// <summary>Takes over a drag that began on another widget.</summary>
    public void OnBeginDrag(PointerEvent e) => scrollView?.OnDragBegin(e);

    public void OnDrag(PointerEvent e) => scrollView?.OnDrag(e);

    public void OnEndDrag(PointerEvent e) => scrollView?.OnDragEnd(e);

    /// <summary>Calls with the horizontal and the vertical value whenever a plain view has moved.</summary>
    public void AddValueChangeCallBack(Action<float, float> action)
    {
        changed?.Add(OnValueChange);
        onValueChangeAction += action;
    }

    public override void Dispose()
    {
        base.Dispose();
        changed?.Leave();
        if (cyclorectView)
            cyclorectView!.ClearCells();
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        changed?.Return();
    }

    protected override void OnInit()
    {
        // An earlier widget may have turned it into a recycling list.
        scrollView = GetComponent<ScrollRect>();
        if (scrollView is null)
            return;
        changed = new ControlHandlers<Vector2>(scrollView.Changed);
        ConvertToCyclorect();
    }

    private void OnValueChange(Vector2 value) => onValueChangeAction?.Invoke(value.X, value.Y);
}
