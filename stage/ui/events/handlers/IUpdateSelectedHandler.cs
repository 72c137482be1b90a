namespace Stage;

/// <summary>Is told in every frame in which the object is the selected one.</summary>
public interface IUpdateSelectedHandler
{
    void OnUpdateSelected();
}
