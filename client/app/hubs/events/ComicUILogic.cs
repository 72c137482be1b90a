using Utils;

namespace BrixGame.Events;

/// <summary>The comic.</summary>
public static class ComicUILogic
{
    public static SafeAction PlayAnimation;
}
