namespace Stage;

/// <summary>Is told when something that was dragged is let go over the object.</summary>
public interface IDropHandler
{
    void OnDrop(PointerEvent e);
}
