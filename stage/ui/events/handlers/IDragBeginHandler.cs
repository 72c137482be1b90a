namespace Stage;

/// <summary>Is told when a finger begins to drag the object.</summary>
public interface IDragBeginHandler
{
    void OnDragBegin(PointerEvent e);
}
