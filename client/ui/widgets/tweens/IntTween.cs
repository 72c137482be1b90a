namespace BrixGame;

/// <summary>A tween between two whole numbers.</summary>
[ForScripts]
public abstract class IntTween : ValueTween<int>
{
    protected IntTween() => from = to = 100;

    protected override int Mix(float factor) => (int)MathF.Round(from * (1 - factor) + to * factor);
}
