using Stage;

namespace Tests.Playing;

/// <summary>Lets the newcomer play.</summary>
internal sealed class NewcomerCommands(PlaySession session)
{
    private Finger? finger;
    private Newcomer? newcomer;

    /// <summary>Plays until a level is earned, which must be within so many hours of the start.</summary>
    [Command(2, 3)]
    public void Earn(PlayLine line)
    {
        finger ??= new Finger(session);
        finger.Line = line;
        finger.Congratulated = line.Words is [_, _, var name] ? () => session.Shoot($"pictures/{name}-{Sight.Level}.png") : null;
        newcomer ??= new Newcomer(session, finger);
        while (Sight.Level < line.Value(0))
        {
            if (Time.RealNow > line.Value(1) * 3600)
                throw line.Fault($"he is stuck: {newcomer.Diary}");
            newcomer.Round();
        }

        Console.WriteLine(newcomer.Diary);
    }
}
