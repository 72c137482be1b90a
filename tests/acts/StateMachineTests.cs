/*
 * Runs state machines written as XML against the hen of the stage and checks which state is
 * active, what the actions did and what was reported in Problems. Each test gets its own
 * StateManager from the constructor. Start wraps the given states into a document with an
 * any-state and plays it, Step calls mind.Update with a chosen number of seconds instead of
 * running engine frames, and Active names the state that results. Run is used where the store
 * delivers a text late.
 */
using System.Numerics;
using Stage;
using Tessel;
using Tessel.Actions;

namespace Tests.Acts;

[Collection("stage")]
public sealed class StateMachineTests : ActFixture
{
    /// <summary>
    /// A condition for transitions that must not be taken.
    /// </summary>
    private const string Never = """<c conditionname="Tessel.Conditions.CondSwitch" seedValue="0"/>""";

    private readonly StateManager mind;

    public StateMachineTests() => mind = new StateManager(new Node { SceneObject = Hen.SceneObject, Transform = Hen.Transform });

    private string? Active => mind.ActiveNode?.Name;

    [Fact]
    public void The_hen_goes_through_all_her_states_and_gives_back_her_grain()
    {
        var feed = new SceneObject("feed", Hen.SceneObject, active: false);
        // The any-state is among the nodes but is not expected to become active, so its name is
        // put in beforehand to make the two sets equal.
        var seen = new HashSet<string?> { "any" };
        // She chooses by chance how she comes back, so one day may not show both ways.
        for (var day = 0; day < 10; day++)
        {
            mind.PlayerState("hen-day.xml");
            Step(510, 0.1, () => seen.Add(Active));
            Assert.Equal("sleep", Active);
        }

        Assert.Equal(mind.stateMachine!.Nodes.Select(static node => node.Name).ToHashSet(), seen!);
        Assert.Equal((false, 1), (feed.ActiveSelf, Store.InUseOf("act-grain")));
        mind.OnDestory();
        Assert.Equal((0, 0), (Store.InUseOf("act-grain"), Problems.Count));
    }

    [Fact]
    public void A_move_ends_in_its_time_and_a_sequence_waits_for_it()
    {
        Start($"""
            <s statename="go" isstart="true">
              <action actionname="Tessel.Actions.MoveTo" toPosX="4" toPosY="2" time="2"/><action actionname="Tessel.Actions.Wait" timeStart="1" timeEnd="1"/>
              <action actionname="Tessel.Actions.EngineAnimation.Play" everyFrame="false"/>
            </s>
            """);
        var state = (State)mind.ActiveNode!;
        state.isSequence = true;
        Step(4, 0.5);
        // The target is an offset from her place at (3, 1, 0), so the move ends at (7, 3, 0). Four
        // updates are two seconds, yet she is just halfway; six complete the move, and even then
        // the wait has not been entered.
        Near(new Vector3(5, 2, 0), Hen.Position);
        Step(2, 0.5);
        Assert.Equal((new Vector3(7, 3, 0), true, false), (Hen.Position, state.Actions[0].IsFinished, state.Actions[1].isEntered));
        Step(3, 0.5);
        Assert.False(state.Actions[1].IsFinished);
        Step(1, 0.5);
        Assert.True(state.Actions[1].IsFinished && ((Tessel.Actions.EngineAnimation.Play)state.Actions[2]).everyFrame);
    }

    [Fact]
    public void Transitions_wait_for_all_conditions_and_a_dead_end_leads_to_the_start()
    {
        // The first transition of a has no condition but names a state that does not exist, and is
        // passed over. The one to c is held back by Never, although After(0) asks for no waiting.
        Start($"""
            <s statename="a" isstart="true"><transition from="a" to="nowhere"/><transition from="a" to="c">{Never}{After(0)}</transition><transition from="a" to="b">{After(1)}</transition></s>
            <s statename="b"><transition from="b" to="c">{After(1)}</transition></s>
            <s statename="c"/>
            """);
        var way = new List<string?>();
        Step(6, 0.5, () => way.Add(Active));
        // c has no way out, so the fifth update leads from b back to the start at once, and c is
        // not seen.
        Assert.Equal(["a", "a", "b", "b", "a", "a"], way);
        Assert.Equal((false, true, "b"), (mind.Switch2Node("z"), mind.Switch2Node("b"), Active));
        Assert.Throws<InvalidOperationException>(() => mind.SetNode("z"));

        mind.DisableStateMachine(pause: true);
        // These 2.5 seconds would take b past its one-second transition if the paused machine
        // counted them.
        Step(5, 0.5);
        mind.EnableStateMachine();
        Assert.Equal("b", Active);
        mind.DisableStateMachine(pause: false);
        mind.EnableStateMachine();
        Assert.Equal("a", Active);
    }

    [Theory]
    [InlineData("<states><s statename=", "Line 1")]
    [InlineData("<machine/>", "<states>")]
    [InlineData("""<states><s isstart="true"/></states>""", "any-state")]
    [InlineData("""<states><s><transition><c conditionname="System.Object"/></transition></s></states>""", "System.Object")]
    [InlineData("""<states><s><action actionname="Tessel.Actions.Wait" patience="3"/></s></states>""", "patience")]
    [InlineData("""<states><s><action actionname="Tessel.Actions.MoveTo" time="NaN"/></s></states>""", "NaN")]
    [InlineData("""<!DOCTYPE states [<!ENTITY e SYSTEM "file:///etc/hosts">]><states>&e;</states>""", "DTD")]
    [InlineData(null, "no such")]
    public void A_bad_machine_is_named_and_the_running_one_goes_on(string? text, string reason)
    {
        _ = new SceneObject("feed", Hen.SceneObject);
        mind.PlayerState("hen-day.xml");
        // With null no text is stored, so the case is a name that cannot be loaded.
        if (text is not null)
            AddText("bad.xml", text);

        mind.PlayerState("bad.xml");
        // The machine that was running has to go on: 3.3 seconds into hen-day she pecks or struts.
        Step(33, 0.1);
        Assert.Contains(Problems, line => line.Contains("bad.xml") && line.Contains(reason));
        Assert.Contains(Active, (string[])["peck", "strut"]);
    }

    [Fact]
    public void A_foreign_action_is_left_out()
    {
        Start("""<s statename="a" isstart="true"><action actionname="Tessel.StateManager"/><action actionname="Tessel.Actions.EndActiony"/></s>""");
        // A class that is no action costs its own entry and a report, whereas a class that is no
        // condition makes the whole machine fail.
        Assert.IsType<EndActiony>(Assert.Single(((State)mind.ActiveNode!).Actions));
        Assert.Contains("Tessel.StateManager", Assert.Single(Problems));
    }

    [Fact]
    public void The_machine_that_was_asked_for_last_runs_whichever_text_comes_last()
    {
        Store.Delay = static () => 4;
        mind.PlayerState("hen-day.xml");
        // The second text now arrives before the first, and the late first one must not replace
        // it.
        Store.Delay = static () => 1;
        Start("""<s statename="new" isstart="true"/>""");
        Run(0.3f);
        Assert.Equal("new", Active);
    }

    [Fact]
    public void A_missing_clip_is_told_with_those_that_there_are()
    {
        var node = new Node { SceneObject = Hero.SceneObject, Animation = Hero.Animation };
        node.PlayAni("dance", false, 0);
        Assert.StartsWith("播放动画未找到_template = person(Clone)\n播放动画 = [dance]\n0=[person_Stand]\n1=[person_Run]", Assert.Single(Problems));
    }

    [Fact]
    public void A_machine_goes_back_to_its_start_on_demand()
    {
        mind.Switch2Root();
        Assert.Null(Active);
        // b is written first, so isstart decides the root and not the order.
        Start($"""<s statename="b"><transition from="b" to="a">{Never}</transition></s><s statename="a" isstart="true"><transition from="a" to="b">{Never}</transition></s>""");
        mind.Switch2Node("b");

        mind.Switch2Root();

        Assert.Equal("a", Active);
    }

    [Fact]
    public void Variables_convert_numbers_and_take_nothing_else_of_another_type()
    {
        FsmVariable[] variables = [(FsmInt)1, (FsmFloat)1f, (FsmVector3)Vector3.One, (FsmArray)new object[] { "hen" }];
        object[] flock = ["hen", "cock"];
        // For the FsmInt 2.75 is rounded to 3, not cut to 2.
        object[] values = [2.75, 3L, Vector3.UnitY, flock];
        foreach (var (variable, value) in variables.Zip(values))
            variable.SetValue(value);

        Assert.Equal([3, 3f, Vector3.UnitY, flock], variables.Select(static variable => variable.GetValue()));
        Assert.All(variables[2..], static variable => Assert.Throws<InvalidCastException>(() => variable.SetValue(1)));
    }

    /// <summary>
    /// Equal ends turn the random time into a fixed one.
    /// </summary>
    private static string After(int seconds) => $"""<c conditionname="Tessel.Conditions.CondRandomTime" timeStart="{seconds}" timeEnd="{seconds}"/>""";

    private void Start(string states)
    {
        // Includes the any-state because a machine without one is rejected.
        AddText("test.xml", $"""<states><s statename="any" isany="true"/>{states}</states>""");
        mind.PlayerState("test.xml");
    }

    private void Step(int times, double seconds, Action? after = null)
    {
        for (var i = 0; i < times; i++)
        {
            mind.Update(seconds);
            after?.Invoke();
        }
    }
}
