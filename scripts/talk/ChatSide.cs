/*
 * Fills one side of a chat row with the speaker's portrait, flag and name and the words, which it
 * passes on to the label unchanged.
 */
namespace BrixGame;

/// <summary>A portrait with its bubble.</summary>
public sealed class ChatSide : GameUIComponent
{
    private GameImage? face, ring, flag;
    private GameLabel? name, text;

    public void Show(Speaker speaker, string words)
    {
        speaker.Show(face, ring);
        // A nation without a row clears the flag, so that a reused row does not keep the last
        // speaker's.
        flag?.Sprite = ConfState.Get(speaker.Nation)?.Icon ?? "";
        name?.Text = speaker.Name;
        text?.Text = words;
    }

    protected override void OnInit()
    {
        base.OnInit();
        face = Make<GameImage>("Portrait:Window:Face");
        ring = Make<GameImage>("Portrait:Ring");
        flag = Make<GameImage>("Bubble:Flag");
        name = Make<GameLabel>("Bubble:Name");
        text = Make<GameLabel>("Bubble:Text");
    }
}
