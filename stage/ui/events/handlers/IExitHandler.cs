namespace Stage;

/// <summary>Is told when a finger leaves the object.</summary>
public interface IExitHandler
{
    void OnExit(PointerEvent e);
}
