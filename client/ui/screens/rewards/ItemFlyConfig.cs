namespace BrixGame;

/// <summary>Describes one item on its way to the player's counters or stores.</summary>
[ForScripts]
public class ItemFlyConfig
{
    /// <summary>Seconds before it starts; of several items each starts a little later than the one before.</summary>
    public float delayTime;

    /// <summary>Whether the item comes on top of what was expected, and is to look like it.</summary>
    public bool isExtra;

    public string IconSprite = "";
    public int Count;
    public int ItemSn;

    /// <summary>Whether it flies to the list of buildings instead of a counter.</summary>
    public bool IsFlyToLeftBot;

    public ConfItem? ConfItem;

    /// <summary>The widget that flies.</summary>
    public TemplateKind TemplateType;

    /// <summary>Whether the counter hears of the item when it arrives.</summary>
    public bool PlayEndInvokeAct = true;

    public ItemFlyConfig()
    {
    }

    public ItemFlyConfig(string iconSprite, int count) => (IconSprite, Count) = (iconSprite, count);

    public ItemFlyConfig(ConfItem item, int count)
        : this(item.Icon, count) => (ConfItem, ItemSn) = (item, item.sn);

    public enum TemplateKind
    {
        FromBuldindGetThing,
        FromUIGetThing,
    }
}
