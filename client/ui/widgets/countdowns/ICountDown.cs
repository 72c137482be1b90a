namespace BrixGame;

/// <summary>A widget whose time runs once it is in the list of the count-down module.</summary>
public interface ICountDown
{
    /// <summary>Lets a frame pass, and answers whether the widget leaves the list.</summary>
    bool ChangeUpdate(float deltaTime);
}
