namespace Stage;

/// <summary>Is told when a finger comes down on the object or on something below it that does not care.</summary>
public interface IPressHandler
{
    void OnPress(PointerEvent e);
}
