/*
 * Static hooks that report feeding, collecting and growth to the feeding page; a failed feeding
 * also passes a number, a successful one does not.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The feeding page.</summary>
[ForScripts]
public static class UIFeed
{
    public static SafeAction FeedSuccessOnce;
    public static SafeAction<int> FeedFailOnce;
    public static SafeAction RewardSuccessOnce;
    public static SafeAction HideUIFeedPage;
    public static SafeAction<long> OnAnimalGrowUp;
    public static SafeAction<bool> OnActCollectRootPageVisible;
}
