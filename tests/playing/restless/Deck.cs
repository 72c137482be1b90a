namespace Tests.Playing;

/// <summary>Cards that are drawn by chance and shuffled again when none is left, so that each gets its turn.</summary>
/// <param name="isKnown">Whether a card has had its effect. Those that have not are drawn out of turn too.</param>
internal sealed class Deck<T>(Whims whims, IReadOnlyList<T> cards, Predicate<T> isKnown)
{
    private readonly List<T> left = [];

    public T Draw()
    {
        if (left.Count == 0)
            left.AddRange(cards);

        var unknown = cards.Where(card => !isKnown(card)).ToList();
        var drawn = whims.Any(unknown.Count > 0 && !whims.OneIn(3) ? unknown : left);
        left.Remove(drawn);
        return drawn;
    }
}
