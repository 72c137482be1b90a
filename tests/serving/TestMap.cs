using System.Globalization;
using System.Text;
using BrixGame;
using Peers.Game.Rules;
using Plotmere;

namespace Tests.Serving;

/// <summary>A small map for the rules: a meadow with a few trees, and misty land beside it.</summary>
internal static class TestMap
{
    public const int Width = 48, Height = 140;

    /// <summary>Where things stand, by the number of their picture.</summary>
    public static readonly (int Kind, int X, int Y)[] Things = [(2, 12, 40), (3, 14, 42), (4, 20, 20), (11, 30, 40), (11, 34, 40)];

    public static string Text { get; } = Write();

    private static string Write()
    {
        var grid = new TiledMod();
        var pictures = Things.Select(thing => thing.Kind).Distinct().Select(kind => $"""<tileset firstgid="{kind}" tilewidth="128" tileheight="64"/>""");
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture, $"""<map width="{Width}" height="{Height}" tilewidth="128" tileheight="64">""").AppendJoin("", pictures);
        text.Append("""<layer name="Normal"><data encoding="csv">""").AppendJoin(',', new int[Width * Height]).Append("</data></layer>");
        foreach (var land in (bool[])[false, true])
        {
            text.Append(CultureInfo.InvariantCulture, $"""<objectgroup name="{(land ? "UnLockObject" : "TreeObject")}">""");
            foreach (var (kind, x, y) in Things.Where(thing => thing.Kind == 11 == land))
            {
                // A picture lies on the map by its lower left corner.
                var middle = grid.TiledPos2WorldPos(x, y, 1, 1);
                text.Append(CultureInfo.InvariantCulture, $"""<object type="1" gid="{kind}" x="{(middle.X * 100) - 64}" y="{(middle.Y * -100) + 32}"/>""");
            }
            text.Append("</objectgroup>");
        }
        return text.Append("</map>").ToString();
    }
}
