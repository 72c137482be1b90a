namespace BrixGame;

/// <summary>An item that something asks for: how many the player has, and how many it takes.</summary>
[ForScripts]
public class ItemEx
{
    public int Count { get; set; }

    public int NeedCount { get; set; }

    public ConfItem? confItem { get; set; }
}
