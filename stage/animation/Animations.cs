namespace Stage;

/// <summary>Writes the playing clips of all players to their bones.</summary>
internal static class Animations
{
    private static readonly List<ClipPlayer> players = [];

    public static void Add(ClipPlayer player) => players.Add(player);

    public static void Remove(ClipPlayer player) => players.Remove(player);

    public static void Apply()
    {
        // From the end: a notice may take players away.
        for (var i = players.Count - 1; i >= 0; i--)
        {
            if (i >= players.Count)
                continue;
            var player = players[i];
            try
            {
                player.Animate(Time.Delta);
            }
            catch (Exception e)
            {
                Guard.Report(player, e);
            }
        }
    }
}
