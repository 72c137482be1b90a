namespace Stage;

/// <summary>Is told of every move of a finger that drags the object; only objects with such a component can be dragged.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent e);
}
