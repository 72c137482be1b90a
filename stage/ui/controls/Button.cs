/*
 * Passes a click on to its listeners only while the control can interact.
 */
namespace Stage;

/// <summary>Something to tap.</summary>
public class Button : Control, IClickHandler
{
    [NoTemplate]
    public Listeners Clicked { get; } = new();

    public virtual void OnClick(PointerEvent e)
    {
        if (CanInteract)
            Clicked.Invoke(this);
    }
}
