namespace Stage;

/// <summary>Is told when the finger that pressed the object is lifted, wherever it is by then.</summary>
public interface IReleaseHandler
{
    void OnRelease(PointerEvent e);
}
