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

    /// <summary>Sums of tenths may end just below 0.1, where a volume counts as off.</summary>
    private void Move(float step) => slider?.Value = Math.Clamp(MathF.Round(slider.Value + step, 2), 0, 1);
}
