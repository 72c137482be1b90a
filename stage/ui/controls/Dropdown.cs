/*
 * Lets the player pick one entry from a list that exists only while it is open. Open puts an
 * unseen blocker and a copy of the template on the screen, AddItems makes one item per option out
 * of the template's toggle, and an item's listener sets Value and calls Close, which destroys both
 * objects. ShowChosen copies the chosen option into the caption when Options is assigned, Value
 * changes or the control is enabled.
 */
namespace Stage;

/// <summary>Shows the chosen one of several entries, and all of them when it is tapped.</summary>
/// <remarks>The list is made from <see cref="Template"/>: an inactive panel that holds one toggle with a text, which is copied for every entry.</remarks>
public sealed class Dropdown : Control, IClickHandler
{
    // Above every window and below nothing but the loading screen.
    private const int ListOrder = 30000;

    private SceneObject? list, blocker;
    private int value;

    public List<DropdownOption> Options
    {
        get;
        set
        {
            // Leaves the chosen number as it is; entries added to the list in place do not pass
            // here, so they do not refresh the caption.
            field = value;
            ShowChosen();
        }
    } = [];

    /// <summary>The number of the chosen entry, from 0.</summary>
    public int Value
    {
        get => value;
        set
        {
            // With 3 options, 7 becomes 2. Math.Max keeps the upper end at 0 for an empty list,
            // because Math.Clamp throws when the upper end is below the lower.
            value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
            if (this.value == value)
                return;
            this.value = value;
            ShowChosen();
            Changed.Invoke(this, value);
        }
    }

    public RectTransform? Template { get; set; }

    public Text? CaptionText { get; set; }

    public Image? CaptionImage { get; set; }

    public bool IsOpen => list;

    [NoTemplate]
    public Listeners<int> Changed { get; } = new();

    public void OnClick(PointerEvent e)
    {
        if (CanInteract)
            Open();
    }

    public void Open()
    {
        if (IsOpen || Template is not { } template || SceneObject.GetInParents<Canvas>()?.Root is not { } root)
            return;
        blocker = MakeBlocker(root);
        list = template.SceneObject.Clone(template.Parent?.SceneObject);
        list.Name = "OpenList";
        Raise(list, ListOrder);
        if (list.GetInChildren<Toggle>(includeInactive: true) is { } item)
            AddItems(item);
        list.SetActive(true);
        Layout.Rebuild(list.UseRect());
    }

    public void Close()
    {
        Destroy(list);
        Destroy(blocker);
        list = blocker = null;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        ShowChosen();
    }

    protected internal override void OnDisable()
    {
        // The blocker hangs under the root canvas and not under this object, so it would stay and
        // catch taps if it were not destroyed here.
        Close();
        base.OnDisable();
    }

    private void AddItems(Toggle first)
    {
        for (var i = 0; i < Options.Count; i++)
        {
            var thing = i == 0 ? first.SceneObject : first.SceneObject.Clone(first.SceneObject.Parent);
            thing.Name = $"Item{i}";
            Fill(thing, Options[i]);
            var toggle = thing.Get<Toggle>()!;
            toggle.SetSilently(i == value);
            // The listeners would share the loop's own variable: with 3 options each item would
            // ask for 3, which Value clamps to 2.
            var number = i;
            toggle.Changed.Add(_ =>
            {
                Value = number;
                Close();
            });
        }
        // The first toggle is itself item 0, so without options it has to be hidden.
        first.SceneObject.SetActive(Options.Count > 0);
    }

    private static void Fill(SceneObject item, DropdownOption option)
    {
        if (item.GetInChildren<Text>(includeInactive: true) is { } text)
            text.Content = option.Text;
        if (option.Sprite is { } sprite && item.FindDeep("Icon")?.Get<Image>() is { } icon)
            icon.Sprite = sprite;
    }

    /// <summary>An unseen sheet over the whole screen: a tap beside the list closes it.</summary>
    private SceneObject MakeBlocker(Canvas root)
    {
        var thing = new SceneObject("Blocker", root.SceneObject, rect: true);
        thing.Rect!.Stretch();
        Raise(thing, ListOrder - 1);
        thing.Add<Image>().Color = Color.Clear;
        var button = thing.Add<Button>();
        button.Look = ControlLook.None;
        button.Clicked.Add(Close);
        return thing;
    }

    private static void Raise(SceneObject thing, int order)
    {
        var canvas = thing.GetOrAdd<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, order);
        thing.GetOrAdd<Raycaster>();
    }

    private void ShowChosen()
    {
        // Setters may run before the control is created; OnEnable shows the caption then.
        if (!IsCreated)
            return;
        var chosen = value < Options.Count ? Options[value] : null;
        if (CaptionText is { } text)
            text.Content = chosen?.Text ?? "";
        if (CaptionImage is { } image)
            image.Sprite = chosen?.Sprite;
    }
}
