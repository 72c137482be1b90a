using Stage;
using Utils;

namespace BrixGame;

/// <summary>Takes in a text. What the game's servers cannot store, such as emoji, is left out.</summary>
[Wraps(typeof(InputField))]
[ForScripts]
public class GameInputField : GameTextComponent
{
    private InputField? input;
    private SafeAction<string> changed;

    /// <summary>The most characters that fit; 0 for any number.</summary>
    public int MaxCharNum
    {
        get => input?.CharacterLimit ?? 0;
        set => input?.CharacterLimit = value;
    }

    public bool Editable
    {
        get => input?.IsInteractable ?? false;
        set => input?.IsInteractable = value;
    }

    /// <summary>Whether the enter key begins a new line.</summary>
    public bool MultipleLine
    {
        get => input?.LineType == LineType.MultiLineNewline;
        set => input?.LineType = value ? LineType.MultiLineNewline : LineType.Single;
    }

    public override string? Text
    {
        get => input?.Text;
        set => input?.Text = value ?? "";
    }

    /// <summary>Sets what the enter key does. The field stays ready for the next text.</summary>
    [ForScripts]
    public void SetSubmitCallBack(Action callback)
    {
        input?.Submitted.Clear();
        input?.Submitted.Add(_ =>
        {
            callback();
            Events.Common.NextFrameExecute += GetReady;
        });
    }

    public void AddChangeCallBack(Action<string> callback) => changed += callback;

    public void RemoveChangeCallBack(Action<string> callback) => changed -= callback;

    /// <summary>Cuts a text off that is too long.</summary>
    public void onValueChange()
    {
        if (MaxCharNum >= 1 && Text?.Length > MaxCharNum)
            Text = Text[..MaxCharNum];
    }

    protected override void OnInit()
    {
        base.OnInit();
        input = GetComponent<InputField>();
        input?.Changed.Clear();
        input?.Changed.Add(onCheckEmoji);
    }

    /// <summary>For the next text, unless the screen was closed with the last one.</summary>
    private void GetReady()
    {
        if (LogicHandler?.Frame is not { RealShow: false })
            input?.Focus();
    }

    private void onCheckEmoji(string value)
    {
        var clean = string.Concat(value.Where(static c => !char.IsSurrogate(c)));
        if (clean.Length < value.Length)
            input!.SetSilently(clean);
        changed.SafeInvoke(clean);
    }
}
