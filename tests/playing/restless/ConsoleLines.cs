/*
 * Holds a table of console words with their possible arguments, separated by blanks, and unfolds
 * it into complete lines, one for each pair of word and argument. A new command needs only a new
 * entry, whose arguments may be out of range on purpose.
 */
namespace Tests.Playing;

/// <summary>What the restless player tells the developer's console.</summary>
internal static class ConsoleLines
{
    /// <summary>Each word with what may stand behind it, sense and nonsense.</summary>
    private static readonly Dictionary<string, string> arguments = new()
    {
        ["act"] = "pumpkin feeding fanfare storm cheer ",
        ["machine"] = "hen-day",
        ["camera"] = "normal follow drag scroll auto focus rail intro",
        ["crowd"] = "0 3 12 40 -1",
        ["chorus"] = "cheer",
        ["friends"] = "0 2 10",
        ["push"] = "",
        ["do"] = "shatter dark pause resume vanish appear veil unveil board glass fountain fire lens turn photo follow fly train projector panel lines culling",
        ["trip"] = "on off",
        ["strike"] = "",
        ["clip"] = "Stand Run Strike Wave",
        ["face"] = "0 1 2 99",
        ["marks"] = "",
        ["weather"] = "rain storm snow fog flow night day clear",
        ["hour"] = "0 6 12 19.5 99",
        ["quality"] = "low mid high",
        ["fade"] = "on off",
        ["flash"] = "on off",
        ["shadow"] = "none fake real planar",
        ["outline"] = "on off",
        ["ice"] = "on off",
        ["stats"] = "on off",
        ["effect"] = "blur hardlight blood black white mirror grey eyes hurt soul trail cut dissolve telescope soft water off",
        ["level"] = "nowhere",
        ["farm"] = "",
        ["speed"] = "1",
        ["film"] = "",
        ["FPS"] = "1 0",
        ["TF"] = "15",
        ["ClientCode"] = "",
        ["!INFO"] = "",
        ["!debug"] = "",
    };

    /// <summary>
    /// The entry for crowd gives five lines, from "crowd 0" to "crowd -1". The blank at the end of
    /// act's arguments yields an empty one as well, and TrimEnd makes that the bare word. The query
    /// runs anew each time it is enumerated.
    /// </summary>
    public static IEnumerable<string> All => from word in arguments from argument in word.Value.Split(' ') select $"{word.Key} {argument}".TrimEnd();
}
