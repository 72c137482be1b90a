using Stage;

namespace BrixGame;

/// <summary>Chooses one of several entries.</summary>
[Wraps(typeof(Dropdown))]
public class GameDropDown : GameTextComponent
{
    private Dropdown? dropDown;

    public bool Enabled
    {
        get => dropDown?.IsInteractable ?? false;
        set => dropDown?.IsInteractable = value;
    }

    public void SetDropDownValue(int index) => dropDown?.Value = index;

    /// <summary>Calls with the number of the chosen entry, from 0.</summary>
    public void AddChangeCallBack(Action<int> callback)
    {
        dropDown?.Changed.Remove(callback);
        dropDown?.Changed.Add(callback);
    }

    public void RemoveChangeCallBack(Action<int> callback) => dropDown?.Changed.Remove(callback);

    protected override void OnInit()
    {
        base.OnInit();
        dropDown = GetComponent<Dropdown>();
    }
}
