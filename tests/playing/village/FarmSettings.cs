/*
 * Turns the NAME=VALUE words of a play's line into changes on a server farm. Apply takes the
 * settings one after another, so when one throws, those before it have already taken effect.
 * OpenLand and Build do the larger changes and can also be called without a line.
 */
using System.Globalization;
using BrixGame;
using Peers.Game.Rules;

namespace Tests.Playing;

/// <summary>Gives a farm on the server what a line asks for: level=12 coins=500 101=20 build=2001@14,30.</summary>
internal static class FarmSettings
{
    public static void Apply(PlayLine line, int firstWord, Farm farm, Village village)
    {
        foreach (var (name, value) in line.Settings(firstWord))
        {
            switch (name)
            {
                case "level":
                    farm.ChangePlayer(player => (player.Level, player.Exp) = (Number(value), 0));
                    break;
                case "coins":
                    Set(farm, Money.Coins, Number(value));
                    break;
                case "diamonds":
                    Set(farm, Money.Diamonds, Number(value));
                    break;
                case "land" when value == "open":
                    OpenLand(farm, village.Map);
                    break;
                case "repaired" when value == "all":
                    foreach (var broken in farm.Buildings.Where(static building => building.DoneAt == Peers.Game.Rules.Building.Broken))
                        farm.Change(broken, static repaired => repaired.DoneAt = 0);
                    break;
                // 2001@14,30 splits into 2001, 14 and 30. Any other number of parts fails the
                // pattern and falls through to the default case.
                case "build" when value.Split('@', ',') is [var sn, var x, var y]:
                    if (Build(farm, village, Number(sn), Number(x), Number(y)) is null)
                        throw line.Fault($"there is no room for {value}");
                    break;
                case "farm":
                    Named.Make<IPreparedFarm>(line, value).Prepare(farm, village);
                    break;
                // Also reached by land, repaired and build when their value does not fit. Their
                // names are no numbers, so they end in the fault, as does a number that no item
                // has.
                default:
                    var isItem = int.TryParse(name, CultureInfo.InvariantCulture, out var item) && ConfItem.Get(item) is not null;
                    Set(farm, isItem ? item : throw line.Fault($"{name}={value} is no setting of a farm"), Number(value));
                    break;
            }
        }
    }

    /// <summary>Takes all mist, trees and rocks away.</summary>
    public static void OpenLand(Farm farm, FarmMap map) => farm.ChangePlayer(player =>
    {
        player.Opened.UnionWith(map.Land.Select(static piece => piece.Index));
        player.Cleared.UnionWith(map.Trees.Select(static tree => tree.Index));
    });

    /// <summary>Puts up a finished building, whatever it costs and whichever level it needs; null where there is no room.</summary>
    public static Peers.Game.Rules.Building? Build(Farm farm, Village village, int sn, int x, int y)
    {
        var server = village.Server;
        // The place is checked before NextId is called, so a refused building uses up no id.
        if (!new Ground(server.Rules.Land).IsFree(farm, ConfBuildingBasics.Get(sn)!, x, y))
            return null;

        var building = new Peers.Game.Rules.Building { Id = server.Rules.NextId(), Sn = sn, X = x, Y = y, Tree = TreeRules.Planted(sn, server.Clock.Now) };
        farm.Add(building);
        return building;
    }

    /// <summary>
    /// Give adds to what is there, so the difference is given: with 30 in stock and 20 asked for,
    /// that is -10.
    /// </summary>
    private static void Set(Farm farm, int item, int amount) => farm.Give(item, amount - farm.Count(item));

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
