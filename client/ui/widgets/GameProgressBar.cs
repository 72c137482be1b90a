/*
 * Passes the value, the number's text and the fill sprite to parts that OnInit looks up; where a
 * part is missing, reading gives 0 or an empty text and writing does nothing.
 */
using Stage;

namespace BrixGame;

/// <summary>Shows a progress, with a number beside it.</summary>
[Wraps(typeof(Slider))]
[ForScripts]
public class GameProgressBar : GameUIComponent
{
    private Slider? pb;
    private GameImage? frontBar;
    private GameLabel? lbNum;

    public event Action<float>? OnValueChanged;

    public virtual float Value
    {
        get => pb?.Value ?? 0;
        // A NaN, such as 0f / 0f gives, is shown as 0.
        set => pb?.Value = float.IsNaN(value) ? 0 : value;
    }

    public string ValueStr
    {
        get => lbNum?.Text ?? "";
        set => lbNum?.Text = value;
    }

    /// <summary>The name of the sprite that fills the bar.</summary>
    public string StyleName
    {
        get => frontBar?.Sprite ?? "";
        set => frontBar?.Sprite = value;
    }

    protected override void OnInit()
    {
        pb = GetComponent<Slider>();
        frontBar = MakeOptional<GameImage>("Foreground");
        lbNum = MakeOptional<GameLabel>("num");
        // The slider can outlast a widget, whose handler would otherwise go on being called.
        pb?.Changed.Clear();
        pb?.Changed.Add(value => OnValueChanged?.Invoke(value));
    }
}
