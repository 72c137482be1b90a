using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Lets the horizontal scroll rect beside it rest on whole pages, and keeps a row of toggles in step with them.</summary>
/// <remarks>A page is a cell of the content's grid; the content is as wide as all cells with a gap each.</remarks>
public class ScrollPage : Behaviour, IDragBeginHandler, IDragEndHandler
{
    /// <summary>The toggle that is copied for every page, switched off; its parent has the group.</summary>
    public SceneObject? page;

    private readonly List<SceneObject> pageList = [];
    private List<float> pageArray = [];
    private List<Toggle> toggleArray = [];
    private ScrollRect rect = null!;
    private float targethorizontal;
    private bool isDrag;

    /// <summary>How fast the view glides to its page: the share of the way in a second.</summary>
    public float Smooting { get; set; } = 4;

    /// <summary>Kept for the owner.</summary>
    public int setPageSize { get; set; }

    /// <summary>Kept for the owner.</summary>
    public int setSumRecord { get; set; }

    public int pageCount => pageArray.Count;

    [NoTemplate]
    public List<Toggle> ToggleArray { set => toggleArray = value; }

    /// <summary>Counts the pages anew, whatever is set.</summary>
    [NoTemplate]
    public bool UpdateInfo { set => Init(); }

    /// <summary>Counts the pages, makes their toggles and goes to the first.</summary>
    public void Init()
    {
        UnInit();
        rect = Get<ScrollRect>()!;
        rect.HorizontalNormalizedPosition = targethorizontal = 0;

        var grid = rect.Content!.Get<GridLayoutGroup>()!;
        var count = Math.Max(0, (int)(rect.Content.SizeDelta.X / (grid.CellSize.X + grid.Spacing.X)));
        pageArray = [.. Enumerable.Range(0, count).Select(index => index / (float)Math.Max(1, count - 1))];
        toggleArray = page ? [.. pageArray.Select(_ => AddToggle(page!))] : [];
        toggleArray.FirstOrDefault()?.IsOn = true;
    }

    public void UnInit()
    {
        pageList.ForEach(Destroy);
        pageList.Clear();
    }

    public void OnDragBegin(PointerEvent e) => isDrag = true;

    public void OnDragEnd(PointerEvent e)
    {
        isDrag = false;
        if (pageCount == 0)
            return;
        var place = rect.HorizontalNormalizedPosition;
        targethorizontal = pageArray.MinBy(each => Math.Abs(each - place));
        var nearest = pageArray.IndexOf(targethorizontal);
        if (pageCount > 1 && nearest < toggleArray.Count)
            toggleArray[nearest].IsOn = true;
    }

    protected override void OnStart() => Init();

    protected override void OnDisable() => isDrag = false;

    protected override void OnUpdate()
    {
        if (!isDrag)
            rect.HorizontalNormalizedPosition = float.Lerp(rect.HorizontalNormalizedPosition, targethorizontal, Math.Clamp(Time.Delta * Smooting, 0, 1));
    }

    private Toggle AddToggle(SceneObject template)
    {
        var copy = BrixGUITools.AddChild(template.Parent!, template);
        pageList.Add(copy);
        (copy.Transform.LocalScale, copy.Transform.LocalPosition) = (Vector3.One, Vector3.One);
        var toggle = copy.Get<Toggle>()!;
        toggle.IsOn = false;
        copy.SetActive(true);
        toggle.Group = template.Parent!.Get<ToggleGroup>();
        return toggle;
    }
}
