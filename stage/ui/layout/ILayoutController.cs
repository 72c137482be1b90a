namespace Stage;

/// <summary>A component that sets the size of its own rectangle.</summary>
public interface ILayoutController
{
    void ApplyLayout(int axis);
}
