using Stage;

namespace BrixGame;

/// <summary>Takes the placeholder of an empty input field away while the player is about to write.</summary>
public class InputFieldPlace : Behaviour, ISelectHandler, IDeselectHandler
{
    public void OnSelect() => ShowPlaceholder(false);

    public void OnDeselect() => ShowPlaceholder(true);

    private void ShowPlaceholder(bool visible)
    {
        if (Get<InputField>() is { Text.Length: 0, Placeholder: { } placeholder })
            placeholder.SceneObject.SetActive(visible);
    }
}
