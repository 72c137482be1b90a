/*
 * Brings the server's answers about hurrying and picking to the FruitTree with the given id, and
 * drops them if there is none; a felling goes to Homestead by its soil id.
 */
using msg;

namespace BrixGame;

/// <summary>What the server tells about the player's fruit trees.</summary>
public sealed class Orchard : BrixModule
{
    public override void Start()
    {
        Server.On<SCTreeSpeedResult>(static answer => Find(answer.Info)?.Take(answer.Info!.Tree));
        Server.On<SCTreeMatureResult>(HasPicked);
        Server.On<SCTreeClearResult>(HasFelled);
    }

    private static FruitTree? Find(DBuildingInfo? info) => Building.FromIdGetBuilding(info?.Id ?? 0) as FruitTree;

    private static void HasPicked(SCTreeMatureResult answer)
    {
        if (Find(answer.Info) is not { } tree)
            return;

        // Done even when Result is false, so a refused picking still brings the tree to the
        // server's state; only the fruit is held back.
        tree.Take(answer.Info!.Tree);
        if (answer.Result)
            tree.HandOut(answer.Num, answer.Exp);
    }

    private static void HasFelled(SCTreeClearResult answer)
    {
        if (!answer.Result)
            return;

        GameSoundMod.AddSound("clear_sound_tree.wav");
        Homestead.TakeDown(answer.SoilId);
    }
}
