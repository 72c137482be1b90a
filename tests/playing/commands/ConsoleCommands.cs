using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>Works the developer's console with finger and keys.</summary>
internal sealed class ConsoleCommands(PlaySession session)
{
    private const string Box = GMUILogic.Template + "/GMBox/";
    private const string List = Box + "Center-Box-Left/Scrollview/Panel/";
    private const string Inputs = Box + "Center-Box-Right/DaoJuMingZi-Text/SceneObject/fieldGrid";

    /// <summary>Seconds in which the window comes or goes.</summary>
    private const float Settling = 0.4f;

    /// <summary>In the open console: searches for a row, picks it, types its inputs and runs it.</summary>
    [Command(1, CommandAttribute.Any)]
    public void Console(PlayLine line)
    {
        var row = line.Words[0];
        session.WaitFor(line, static () => ScenePlace.Find(Box + "Categories") is not null, static () => "the console is not open");
        session.Wait(Settling);
        Tap(line, ScenePlace.Find(Box + "Categories/All"));
        // Picking another row first empties the inputs.
        Tap(line, ScenePlace.Find(List + "CloseGuide"));
        if (ScenePlace.Find(List + row) is not { } listed || listed.Transform.SiblingIndex > GmCommand.All.Count + 1)
            Type(line, ScenePlace.Find(Box + "Center-Box-Left/InputField"), row);
        Tap(line, ScenePlace.Find(List + row));
        foreach (var (input, text) in ScenePlace.Find(Inputs)!.GetAllInChildren<InputField>().Zip(line.Words[1..]))
            Type(line, input.SceneObject, text);
        Tap(line, ScenePlace.Find(Box + "Bottom-Box/btnZhixing"));
        session.Wait(Settling);
    }

    private void Tap(PlayLine line, SceneObject? thing)
    {
        session.Hand.Tap((thing is null ? null : ScenePlace.InWindow(thing)) ?? throw line.Fault("the console shows no such thing"));
        session.Frame();
    }

    private void Type(PlayLine line, SceneObject? input, string text)
    {
        Tap(line, input);
        session.Hand.Events.Type(text);
        session.Wait(0.1f);
    }
}
