namespace Stage;

/// <summary>Is told when the object becomes the selected one.</summary>
public interface ISelectHandler
{
    void OnSelect();
}
