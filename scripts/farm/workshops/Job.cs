namespace BrixGame;

/// <summary>One thing that a workshop makes.</summary>
/// <param name="DoneAt">In seconds of the game's real-time clock.</param>
public readonly record struct Job(ConfManufacture Recipe, float DoneAt)
{
    public float Left => DoneAt - TimeUtil.RealtimeSinceStartup;

    public bool IsDone => Left <= 0;

    /// <summary>Seconds that it takes from its beginning.</summary>
    public float Duration => Recipe.Time * 60;
}
