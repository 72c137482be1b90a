/*
 * Tests the helpers in Utils: stable sorting, a pool shared by threads, objects that pass their
 * life cycle on to their parts, and a thread-safe queue.
 */
using BrixEngine.Implement;
using Utils;

namespace Tests.Core;

public sealed class CollectionTests
{
    [Fact]
    public void Sorting_keeps_equals_in_their_order_and_nodes_with_their_values()
    {
        // Gives "AA", "B", "CC", "D" and so on: twenty words of each length, alternating. Sorting
        // by length leaves many ties, which shows whether equals keep their order.
        List<string> list = [.. Enumerable.Range(0, 40).Select(static i => new string((char)('A' + i), 2 - i % 2))];
        var linked = new LinkedList<string>(list);
        var first = linked.First!;
        string[] expected = [.. list.Where(static word => word.Length == 1), .. list.Where(static word => word.Length == 2)];

        ListUtil.Sort(list, static (a, b) => a.Length - b.Length);
        ListUtil.Sort(linked, static (a, b) => a.Length - b.Length);

        Assert.Equal(expected, list);
        Assert.Equal(expected, linked);
        // "AA" moves from the front to behind the twenty short words. Finding it in the same node
        // shows that nodes were relinked and not just their values swapped.
        Assert.Same(first, linked.Find("AA"));
    }

    [Fact]
    public void A_shared_pool_gives_nothing_to_two_threads_at_once()
    {
        var pool = new MemoryPoolSafe<int[]>(4);
        Parallel.For(0, 20_000, _ =>
        {
            // An empty pool gives null, and then the thread makes its own array.
            var users = pool.Alloc() ?? [0];
            // The counter is 1 as long as one thread holds the array; a second holder would read
            // 2. It goes back to 0 before Free, ready for the next user.
            Assert.Equal(1, Interlocked.Increment(ref users[0]));
            Interlocked.Decrement(ref users[0]);
            pool.Free(users);
        });
        Assert.InRange(pool.Count, 1, 4);
    }

    [Fact]
    public void Parts_start_update_and_end_with_their_owner_unless_they_were_removed()
    {
        var owner = new Utils.ComponentObject();
        var (removed, kept) = (owner.AddComponent<Part>(), owner.AddComponent<Part>());
        var inner = kept.AddComponent<Part>();
        owner.Start();
        // Takes out the first matching part, which therefore notes neither an update nor an end,
        // while the second lives on.
        owner.RemoveComponent<Part>();
        owner.Update();
        owner.Dispose();

        Assert.Equal(["start ", "start update end", "start update end"], [removed.Life, kept.Life, inner.Life]);
        Assert.Empty(owner.GetComponents<Part>());
    }

    [Fact]
    public void A_part_may_add_others_when_it_starts()
    {
        var owner = new Utils.ComponentObject();
        // The list of parts grows while the owner is going through it. The new part must still be
        // started, and none twice.
        owner.AddComponent<Part>().Starting = () => owner.AddComponent<Part>();
        owner.AddComponent<Part>();

        owner.Start();

        Assert.Equal(["start ", "start ", "start "], owner.GetComponents<Part>().Select(static part => part.Life));
    }

    [Fact]
    public void A_queue_between_threads_keeps_the_order_of_what_it_was_filled_with()
    {
        var queue = ThreadSafeQueue<int>.InitFromArray([3, 1]);
        queue.Enqueue(2);

        Assert.Equal(3, queue.Peek());
        Assert.Equal([3, 1, 2], queue.CopyToArray());
        Assert.Equal(3, queue.Count);

        queue.Clear();
        // An empty queue answers false instead of blocking or throwing.
        Assert.False(queue.Dequeue(out _));
        Assert.Empty(ThreadSafeQueue<int>.InitFromArray(null).CopyToArray());
    }

    private sealed class Part : Utils.ComponentObject
    {
        public string Life { get; private set; } = "";

        public Action? Starting { get; set; }

        public override void Start()
        {
            Note("start ", base.Start);
            Starting?.Invoke();
        }

        public override void Update() => Note("update ", base.Update);

        public override void Dispose() => Note("end", base.Dispose);

        /// <summary>
        /// Notes the step first and then calls the base method, which hands it on to the inner
        /// parts.
        /// </summary>
        private void Note(string step, Action goOn)
        {
            Life += step;
            goOn();
        }
    }
}
