/*
 * Blocks a test until background work is done: Until polls, sleeping briefly and calling
 * Tasks.Deliver between two looks, and Wait, Open and Get build on it.
 */
using System.Diagnostics;
using Stage;

namespace Tests.Content;

/// <summary>Waits for what is loaded in the background, as the game loop would.</summary>
internal static class Loading
{
    public static Bundle Open(string name, BundleFile file) => Wait(Bundle.Open(file.ToBytes(), name))!;

    public static T Get<T>(Bundle bundle, string name, Type? type = null) where T : StageObject => Assert.IsAssignableFrom<T>(Wait(bundle.Load(name, type)));

    public static T? Wait<T>(Request<T> request) where T : class
    {
        Until(() => request.IsDone);
        return request.Result;
    }

    public static void Until(Func<bool> isDone)
    {
        var patience = Stopwatch.StartNew();
        while (!isDone())
        {
            // Work that hangs fails the test after a minute instead of blocking the run forever.
            Assert.True(patience.Elapsed < TimeSpan.FromMinutes(1), "the background work never ends");
            Thread.Sleep(1);
            Tasks.Deliver();
        }
    }
}
