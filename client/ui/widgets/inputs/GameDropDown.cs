/*
 * Wraps the Dropdown of its object and passes its changes on to callbacks through a
 * ControlHandlers. Both are set up in OnInit; with no Dropdown, setters do nothing and Enabled
 * reads false.
 */
using Stage;

namespace BrixGame;

/// <summary>Chooses one of several entries.</summary>
[Wraps(typeof(Dropdown))]
[ForScripts]
public class GameDropDown : GameTextComponent
{
    private Dropdown? dropDown;
    private ControlHandlers<int>? changed;

    public bool Enabled
    {
        get => dropDown?.IsInteractable ?? false;
        set => dropDown?.IsInteractable = value;
    }

    public void SetDropDownValue(int index) => dropDown?.Value = index;

    /// <summary>Calls with the number of the chosen entry, from 0.</summary>
    public void AddChangeCallBack(Action<int> callback) => changed?.Add(callback);

    public void RemoveChangeCallBack(Action<int> callback) => changed?.Remove(callback);

    public override void Dispose()
    {
        base.Dispose();
        changed?.Leave();
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        changed?.Return();
    }

    protected override void OnInit()
    {
        base.OnInit();
        dropDown = GetComponent<Dropdown>();
        // A callback added before this line, or on an object without a Dropdown, is dropped and
        // not kept for later.
        changed = dropDown is null ? null : new ControlHandlers<int>(dropDown.Changed);
    }
}
