namespace BrixGame;

/// <summary>One achievement with the values before its last change.</summary>
public class AchievementInfo;
