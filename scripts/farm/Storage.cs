using msg;

namespace BrixGame;

/// <summary>The buildings that the player has put away: each can be put up again for nothing.</summary>
public sealed class Storage : BrixModule
{
    private static readonly List<int> stored = [];

    public override void Start()
    {
        Server.On<SCInitData>(static home =>
        {
            stored.Clear();
            stored.AddRange(home.RecyclesList ?? []);
        });
        Server.On<SCRecycleUpdate>(static change =>
        {
            if (change.IsAdd)
                stored.Add(change.Sn);
            else
                stored.Remove(change.Sn);
        });
    }

    public static int CountOf(int sn)
    {
        var count = 0;
        foreach (var building in stored)
        {
            if (building == sn)
                count++;
        }

        return count;
    }
}
