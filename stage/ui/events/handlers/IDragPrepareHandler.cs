namespace Stage;

/// <summary>Is told when a finger comes down that may begin to drag the object.</summary>
public interface IDragPrepareHandler
{
    void OnDragPrepare(PointerEvent e);
}
