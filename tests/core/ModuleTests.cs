/*
 * Drives the shared ModuleMgr by hand, frame by frame, and compares the order of the calls that
 * Recorder modules write into one list. Manager, game state and next-frame queue are global, so
 * they are reset before and after each test. State changes reach the modules only when
 * NextFrameQueue.Run is called.
 */
using BrixGame;
using Utils;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class ModuleTests : IDisposable
{
    private readonly ModuleMgr modules = ModuleMgr.Inst;
    private readonly List<string> calls = [];

    /// <summary>
    /// Field initialisers have run by now, so Dispose can already use the manager and the list.
    /// </summary>
    public ModuleTests() => Dispose();

    public void Dispose()
    {
        modules.Dispose();
        GameState.CurrentState = States.INIT;
        BrixGame.Events.Common.NextFrameExecute.Dispose();
        calls.Clear();
    }

    [Fact]
    public void A_module_added_during_an_update_gets_the_late_update_of_the_same_frame()
    {
        var guest = new Recorder("guest", calls);
        var host = new Recorder("host", calls);
        // The action removes itself first, or the second Update would add the guest again.
        host.OnUpdate = () => { host.OnUpdate = null; modules.AddModule(guest); };
        modules.AddModule(host);

        modules.Update();
        modules.LateUpdate();
        modules.Update();

        Assert.Equal(["host update", "host late", "guest late", "host update", "guest update"], calls);
    }

    [Fact]
    public void Removal_disposes_at_once_but_during_a_tick_only_takes_the_module_out()
    {
        var one = new Recorder("one", calls);
        var two = new Recorder("two", calls);
        // Taken out by its own Update, "one" gets no dispose entry, and "two" still has its turn.
        // The removal of "two" below happens outside a tick and disposes it at once.
        one.OnUpdate = () => modules.RemoveModule(one);
        modules.AddModule(one);
        modules.AddModule(two);

        modules.Update();
        modules.RemoveModule(two);

        Assert.Equal(["one update", "two update", "two dispose"], calls);
        Assert.Empty(modules.AllMods);
    }

    [Fact]
    public void A_failing_module_stops_neither_the_others_nor_pending_changes()
    {
        var bad = new Recorder("bad", calls) { OnUpdate = () => throw new InvalidOperationException("broken") };
        var good = new Recorder("good", calls);
        // This removal is asked for while the tick runs, after "bad" has thrown, and must still be
        // carried out by the end of Update.
        good.OnUpdate = () => modules.RemoveModule(bad);
        modules.AddModule(bad);
        modules.AddModule(good);

        modules.Update();

        Assert.Equal(["bad update", "good update"], calls);
        Assert.Equal([good], modules.AllMods);
    }

    [Fact]
    public void Two_state_changes_in_one_frame_are_told_once_in_the_next()
    {
        var module = new Recorder("module", calls) { Home = States.NORMAL };
        modules.AddModule(module);

        // Both changes wait for the queue, so the module is told once and sees only the last
        // state, NORMAL.
        GameState.EnterState(States.LOGIN);
        GameState.EnterState(States.NORMAL);
        Assert.Empty(calls);

        NextFrameQueue.Run();
        Assert.Equal(["module sees NORMAL"], calls);
        Assert.True(module.Enable);

        GameState.EnterState(States.NORMAL);
        GameState.EnterState(States.DISCONNECT);
        NextFrameQueue.Run();
        Assert.False(module.Enable);
    }

    private sealed class Recorder(string name, List<string> calls) : BrixModule
    {
        public Action? OnUpdate;
        public States? Home;

        public override void Update()
        {
            calls.Add(name + " update");
            // Called after the entry is written, so a module whose action throws still shows up in
            // the list.
            OnUpdate?.Invoke();
        }

        public override void LateUpdate() => calls.Add(name + " late");

        public override void Dispose() => calls.Add(name + " dispose");

        public override void OnStateChange()
        {
            calls.Add($"{name} sees {GameState.CurrentState}");
            base.OnStateChange();
        }

        /// <summary>
        /// Without a Home the module wants to be on in any state.
        /// </summary>
        protected override bool EnableInCurrentState() => Home is null || Home == GameState.CurrentState;
    }
}
