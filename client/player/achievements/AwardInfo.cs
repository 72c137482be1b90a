namespace BrixGame;

/// <summary>So many of an item, as a reward for an achievement.</summary>
public sealed class AwardInfo
{
    public int sn;
    public int num;

    public ConfItem? ConfItem => ConfItem.Get(sn);

    public string? Icon => ConfItem?.Icon;

    public void destroy() => sn = num = -1;
}
