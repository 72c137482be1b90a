using System.Reflection;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>Keeps track of what the restless player has not met yet, of all screens, levels and words that the game has.</summary>
internal sealed class Reach
{
    private readonly SortedSet<string> sights = new([.. RegisteredScreens(), FrameMgr.BLACK_BACKGROUND, .. Way.All.Select(static way => way.Goal)], StringComparer.Ordinal);
    private readonly HashSet<string> met = [];

    /// <summary>The walk-about levels, as the scripts name them.</summary>
    public static string[] Levels => ((string)Scripts.Single(static type => type.Name == "Level").GetMethod("get_Names")!.Invoke(null, null)!).Split(", ");

    public IEnumerable<string> Missed => sights.Concat(Levels).Concat(Words()).Where(thing => !HasMet(thing));

    private static IReadOnlyList<Type> Scripts => Main.Inst!.AppDomain!.Types;

    public bool HasMet(string thing) => met.Contains(thing);

    /// <param name="order">A line of the console.</param>
    public bool HasSaid(string order) => HasMet(Word(order));

    /// <summary>Notes what is on the screen after a line.</summary>
    public void Note(PlayLine line)
    {
        met.UnionWith([.. sights.Where(sight => !HasMet(sight) && IsShown(sight))]);
        if (IsShown("UI-Level"))
            met.Add(Scenes.Active.Name);
        if (line.Command == "order")
            met.Add(Word(line.Text));
    }

    public override string ToString() => $"{sights.Count(HasMet)} screens and panels, {Levels.Count(HasMet)} levels, {Words().Count(HasMet)} words";

    private static bool IsShown(string sight) => sight.Contains('/') ? ScenePlace.Find(sight) is not null : FrameMgr.Instance.GetFrame(sight) is { IsOnDisplay: true };

    private static IEnumerable<string> RegisteredScreens() =>
        from type in typeof(FrameMgr).Assembly.GetTypes().Concat(Scripts)
        from mark in type.GetCustomAttributes<UILogicHandlerAttribute>()
        select mark.TemplateName;

    private static IEnumerable<string> Words() => GMUILogic.localeValues.Values.Select(Word);

    private static string Word(string line) => $"the word {line.Split(' ')[0]}";
}
