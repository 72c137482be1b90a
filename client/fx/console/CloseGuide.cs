/*
 * Raises the guide's close event when the console runs the command.
 */
namespace BrixGame;

/// <summary>Ends the tutorial.</summary>
public sealed class CloseGuide : ClientGmObject
{
    public override void Do() => Events.Guide.CloseGuideByGM.SafeInvoke();
}
