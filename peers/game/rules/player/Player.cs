using System.Text.Json.Serialization;
using Peers.Publishing;

namespace Peers.Game.Rules;

/// <summary>Whose farm it is. Goods and money are with the farm.</summary>
public sealed class Player
{
    public string Name { get; set; } = "";
    public int Level { get; set; } = 1;

    /// <summary>Experience within the level.</summary>
    public int Exp { get; set; }
    public int Nation { get; set; }
    public int Portrait { get; set; }

    /// <summary>Whom the portrait shows: 0 is a man, 1 a woman.</summary>
    [JsonIgnore]
    public int Gender => Portrait is 3 or 4 or 5 or 7 or 9 or 11 or 12 ? 1 : 0;

    public bool FlagRaised { get; set; }

    /// <summary>Who the player is on the platform to which the account is bound; empty while it is not.</summary>
    public string PlatformId { get; set; } = "";

    public string PlatformName { get; set; } = "";

    /// <summary>Where the platform's pictures are served in this run.</summary>
    [JsonIgnore]
    public string WebAddress { get; set; } = "";

    /// <summary>The address of the player's picture on the platform; empty without one.</summary>
    public string Picture => PlatformId == "" ? "" : Portraits.AddressOf(WebAddress, PlatformId);

    /// <summary>The orders whose goods have been delivered.</summary>
    public HashSet<string> PaidOrders { get; set; } = [];

    /// <summary>The last step of the guided first minutes.</summary>
    public int GuideStep { get; set; }

    /// <summary>When the player was last online, in server time.</summary>
    public long SeenAt { get; set; }

    /// <summary>When the travelling merchant can come by again, in server time.</summary>
    public long MerchantAt { get; set; }

    /// <summary>Trees and rocks that are gone, and pieces of land that are open, by their numbers on the map.</summary>
    public HashSet<int> Cleared { get; init; } = [];
    public HashSet<int> Opened { get; init; } = [];
}
