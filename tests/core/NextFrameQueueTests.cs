/*
 * Checks the queue of actions that wait for the next frame, where each NextFrameQueue.Run stands
 * for one frame. Actions come in through the global NextFrameExecute or, from other threads,
 * through PostFromWorker. The queue is emptied around each test.
 */
using BrixGame;
using BrixGame.Events;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class NextFrameQueueTests : IDisposable
{
    private readonly List<string> calls = [];

    public NextFrameQueueTests() => Dispose();

    public void Dispose() => Common.NextFrameExecute.Dispose();

    [Fact]
    public void What_a_handler_posts_waits_for_the_next_frame()
    {
        // Again posts itself while it runs. Two runs must give two entries, so the first run may
        // not pick up the new post.
        Common.NextFrameExecute += Again;

        NextFrameQueue.Run();
        NextFrameQueue.Run();

        Assert.Equal(["again", "again"], calls);

        void Again()
        {
            calls.Add("again");
            Common.NextFrameExecute += Again;
        }
    }

    [Fact]
    public void A_failing_handler_does_not_cost_the_others_their_turn()
    {
        Common.NextFrameExecute += () => throw new InvalidOperationException("broken");
        Common.NextFrameExecute += () => calls.Add("next");

        NextFrameQueue.Run();

        Assert.Equal(["next"], calls);
    }

    [Fact]
    public void Posts_from_workers_are_neither_lost_nor_run_twice()
    {
        const int workers = 4, posts = 500;
        var ran = 0;
        var tasks = Enumerable.Range(0, workers).Select(_ => Task.Run(() =>
        {
            for (var i = 0; i < posts; i++)
            {
                var own = i;
                // The counter needs no lock, as the actions run on the thread that calls Run.
                NextFrameQueue.PostFromWorker(() => ran += own >= 0 ? 1 : 0);
            }
        })).ToArray();

        while (!Task.WhenAll(tasks).IsCompleted)
            NextFrameQueue.Run();

        // Takes what was posted between the last run of the loop and the end of the workers, which
        // makes up the 4 * 500 = 2000.
        NextFrameQueue.Run();
        Assert.Equal(workers * posts, ran);
    }
}
