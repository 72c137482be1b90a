namespace Stage;

/// <summary>Is told when a finger came down on the object and was lifted there without dragging it.</summary>
public interface IClickHandler
{
    void OnClick(PointerEvent e);
}
