using Stage;

namespace BrixGame;

/// <summary>An image that plays pictures one after the other.</summary>
public class AnimatedImage : Image
{
    /// <summary>How many times the pictures are played before the last one stays; -1 for ever.</summary>
    public int PlayNum = -1;

    /// <summary>The names of the pictures, where they are loaded by name.</summary>
    [NoTemplate] public string[]? animationNames;

    [NoTemplate] public bool IsPlay = true;

    private float tpf, accumulatedTime;
    private int idx, nowNum;
    private bool delayStarted;

    /// <summary>Pictures a second.</summary>
    public int FPS { get; set; } = 25;

    /// <summary>Seconds that every picture stays longer.</summary>
    public float Delay { get; set; }

    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Whether all named pictures have come.</summary>
    [NoTemplate]
    public bool ResourceLoadEnd { get; set; }

    /// <summary>Plays from the first picture.</summary>
    public void Reset()
    {
        nowNum = idx = 0;
        accumulatedTime = 0;
        delayStarted = false;
        if (!Sprite && Sprites.Length > 0)
            Sprite = Sprites[0];
        IsPlay = true;
    }

    public void Stop() => IsPlay = false;

    protected override void OnEnable()
    {
        base.OnEnable();
        tpf = 1f / FPS;
        Reset();
    }

    protected override void OnUpdate()
    {
        if (!IsPlay || Sprites.Length == 0)
            return;
        accumulatedTime += Time.Delta;
        while (!delayStarted && accumulatedTime >= tpf)
            Step();
        if (PlayNum != -1 && nowNum >= PlayNum)
            return;
        if (delayStarted)
        {
            if (accumulatedTime < Delay)
                return;
            accumulatedTime -= Delay;
            delayStarted = false;
        }

        idx %= Sprites.Length;
        Sprite = Sprites[idx];
    }

    private void Step()
    {
        accumulatedTime -= tpf;
        idx++;
        if (idx >= Sprites.Length)
        {
            idx = 0;
            if (PlayNum != -1 && ++nowNum == PlayNum)
                Sprite = Sprites[^1];
        }

        delayStarted = Delay > 0;
    }
}
