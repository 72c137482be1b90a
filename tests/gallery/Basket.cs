/*
 * Each drop raises the number in Counter, which must be set before the first drop, and answers
 * with a tick.
 */
using Stage;

namespace Tests.Gallery;

/// <summary>Counts what is dropped into it.</summary>
internal sealed class Basket : Behaviour, IDropHandler
{
    private int count;

    public Text? Counter { get; set; }

    public void OnDrop(PointerEvent e)
    {
        Counter!.Content = $"{++count}";
        Answer.Show(this);
    }
}
