using Stage;

namespace BrixGame;

/// <summary>A volume from 0 to 1: a slider between two buttons.</summary>
public sealed class VolumeProgresssBarUI : GameUIComponent
{
    private const float Step = 0.1f;

    /// <summary>Hears every change. Arguments: <see cref="Index"/>, the volume.</summary>
    public Action<int, float>? OnActVolume;

    private GameButton? btnAdd, btnSub;
    private Slider? slider;

    public int Index { get; set; }

    public float SliderValue { set => slider?.Value = value; }

    protected override void OnInit()
    {
        base.OnInit();
        btnAdd = Make<GameButton>("jiaButton");
        btnSub = Make<GameButton>("jianButton");
        slider = Make<GameUIComponent>("ProgressBar")?.GetComponent<Slider>();
        btnAdd?.AddClickCallBack(_ => Move(Step));
        btnSub?.AddClickCallBack(_ => Move(-Step));

        // The screen's objects may have served another logic before.
        slider?.Changed.Clear();
        slider?.Changed.Add(value => OnActVolume?.Invoke(Index, value));
    }

    private void Move(float step) => slider?.Value = Math.Clamp(slider.Value + step, 0, 1);
}
