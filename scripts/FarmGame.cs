namespace BrixGame;

/// <summary>The entry of the downloaded game scripts.</summary>
public static class FarmGame
{
}
