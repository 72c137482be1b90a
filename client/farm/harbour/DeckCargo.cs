using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The stacks of cargo on a ship's deck: the bones "cargo-1" and so on of its model, which comes fully laden.</summary>
internal sealed class DeckCargo
{
    private const float LandingTime = 0.4f;

    private readonly List<SceneObject> stacks = [];
    private int shown;

    public DeckCargo(SceneObject ship)
    {
        while (ship.FindDeep($"cargo-{stacks.Count + 1}") is { } stack)
            stacks.Add(stack);

        shown = stacks.Count;
    }

    /// <param name="share">Of the cargo that is on board.</param>
    /// <param name="isWatched">Whether new stacks bounce into their places.</param>
    public void Show(float share, bool isWatched)
    {
        // A third of six stacks are two, however the third was rounded.
        var count = (int)MathF.Ceiling(share * stacks.Count - 0.001f);
        foreach (var (index, stack) in stacks.Index().Where(static stack => stack.Item))
        {
            stack.Get<TweenScale>()?.Enabled = false;
            if (isWatched && index >= shown && index < count)
                TweenScale.Begin(stack, LandingTime, Vector3.One).easeType = EaseType.easeOutBack;
            else
                stack.Transform.LocalScale = index < count ? Vector3.One : Vector3.Zero;
        }

        shown = count;
    }
}
