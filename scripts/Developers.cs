namespace BrixGame;

/// <summary>The developer's way into the console, and the console's words that belong to no place.</summary>
public sealed class Developers : BrixModule
{
    private const string Console = "UI-GMTips";

    public override void Start()
    {
        Events.MainUILogic.ShowGM += OpenConsole;
        EffectShow.AddWords();
        AddChatWord("FPS SHOWN", "1 shows the frame rate in a corner, 0 hides it.");
        AddChatWord("TF RATE", "Sets the frame rate, until the game takes its own again in the next frame.");
        AddChatWord("ClientCode", "Tells the account's id at the publisher.");
        AddChatWord("!INFO", "Tells the device's graphics, battery and language.");
        AddChatWord("!debug", "From now on every screen tells its name as it opens; or no longer.");
    }

    /// <summary>Carries out a line of the chat that is a command, and answers whether that was all. A reply is for this player alone.</summary>
    public static bool Obeys(string line)
    {
        var reply = FrontGMUtils.CheckForntGM(line);
        if (reply.Length > 0 && reply != FrontGMUtils.InvalidStr)
            Alert.Show(reply, null);
        return reply.Length > 0;
    }

    private static void OpenConsole()
    {
        // It would hide what the console's words do.
        Functions.UI.HideUI(ChatUI.Template);
        Functions.UI.ShowUI(Console);
    }

    /// <summary>The levels have no chat.</summary>
    private static void AddChatWord(string template, string help) =>
        GmWords.Add(template, help + "\\n\\nThe chat knows this word too.", rest => Obeys($"{template.Split(' ')[0]} {rest}"), GmCategory.Game, isRare: true);
}
