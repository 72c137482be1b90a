namespace Stage;

/// <summary>Is told when a finger comes over the object or something below it.</summary>
public interface IEnterHandler
{
    void OnEnter(PointerEvent e);
}
