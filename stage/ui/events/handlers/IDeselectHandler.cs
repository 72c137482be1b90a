namespace Stage;

/// <summary>Is told when another object or none is selected.</summary>
public interface IDeselectHandler
{
    void OnDeselect();
}
