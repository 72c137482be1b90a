namespace Stage;

/// <summary>Is told when the finger that dragged the object is lifted.</summary>
public interface IDragEndHandler
{
    void OnDragEnd(PointerEvent e);
}
