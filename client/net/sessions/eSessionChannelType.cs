namespace BrixGame.Net;

/// <summary>The two ways in which a message can travel within one session.</summary>
public enum eSessionChannelType
{
    /// <summary>Reliable and ordered: everything that changes the farm.</summary>
    ChannelArq = 0,

    /// <summary>Redundant: repeats ahead of time, so that a single loss costs no waiting.</summary>
    ChannelRcp = 1,
}
