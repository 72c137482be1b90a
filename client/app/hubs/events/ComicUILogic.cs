/*
 * One static hook lets callers start the comic's animation without holding its screen.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The comic.</summary>
[ForScripts]
public static class ComicUILogic
{
    public static SafeAction PlayAnimation;
}
