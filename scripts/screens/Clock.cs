namespace BrixGame;

/// <summary>Writes how long something takes yet.</summary>
public static class Clock
{
    public static string Write(int seconds) => seconds >= 3600
        ? $"{seconds / 3600}:{seconds / 60 % 60:00}:{seconds % 60:00}"
        : $"{seconds / 60}:{seconds % 60:00}";
}
