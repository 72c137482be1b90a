namespace Tests.Playing;

/// <summary>
/// Makes a method a command of plays, under its name in small letters. It takes the <see cref="PlayLine"/>; its class is made
/// once a play, from the <see cref="PlaySession"/>.
/// </summary>
/// <param name="least">How many words must follow the command.</param>
/// <param name="most">How many may; as many as must, unless it is given.</param>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class CommandAttribute(int least, int most = 0) : Attribute
{
    public const int Any = int.MaxValue;

    public bool Takes(int words) => words >= least && words <= Math.Max(least, most);
}
