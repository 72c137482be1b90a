namespace Tests.Playing;

/// <summary>Moves, each with how often it is made in comparison with the others.</summary>
internal sealed class Habits(Whims whims, params (int Weight, Func<IEnumerable<string>> Move)[] habits)
{
    private readonly Func<IEnumerable<string>>[] moves = [.. habits.SelectMany(static habit => Enumerable.Repeat(habit.Move, habit.Weight))];

    public IEnumerable<string> Next() => whims.Any(moves)();
}
