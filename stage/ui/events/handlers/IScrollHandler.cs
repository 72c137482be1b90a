namespace Stage;

/// <summary>Is told of turns of the mouse wheel over the object.</summary>
public interface IScrollHandler
{
    void OnScroll(PointerEvent e);
}
