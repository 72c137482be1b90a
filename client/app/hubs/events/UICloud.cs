/*
 * Static hooks that show, hide or animate the cloud cover from code that does not hold it.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The cloud transition.</summary>
[ForScripts]
public static class UICloud
{
    public static SafeAction<bool> PlayCloudTweenAni;
    public static SafeAction HideCloud;
    public static SafeAction ShowCloud;
    public static SafeAction<bool> PlayLeaveForPetPigAni;
}
