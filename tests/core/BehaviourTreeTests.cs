/*
 * Checks when the behaviour tree runs and how its nodes combine the answers of their children. The
 * small nodes at the end answer as told or write their names into the shared call list, so a test
 * sees both the result and which nodes ran, in order. xUnit makes a new object for each test case,
 * so the tree and the list start fresh.
 */
using BrixGame;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public class BehaviourTreeTests
{
    private readonly BehaviourTree tree = new();
    private readonly List<string> calls = [];

    [Fact]
    public void The_tree_runs_when_more_than_its_interval_has_passed()
    {
        var start = (float)global::Stage.Time.Now;
        tree.Root = new Leaf(this, "root", true);
        // Just the update at 0.06 runs the root: 0.03 and 0.04 come too early, and 0.1 is only
        // 0.04 after that run.
        foreach (var passed in new[] { 0.03f, 0.04f, 0.06f, 0.1f })
            tree.Update(start + passed);

        Assert.Equal(["root"], calls);
        Assert.Equal(0.06f, tree.Time, 3);
    }

    [Fact]
    public void A_selector_stops_at_the_first_success_and_a_sequence_at_the_first_failure()
    {
        Assert.True(Run(new BehaviourTreeSelectorNode(tree), false, true, true));
        Assert.False(Run(new BehaviourTreeSequenceNode(tree), true, false, true));
        // Both runs write into one list: the selector asks False and True, the sequence True and
        // False, and neither asks its third child.
        Assert.Equal(["False", "True", "True", "False"], calls);

        // Without children a selector fails and a sequence succeeds.
        Assert.False(new BehaviourTreeSelectorNode(tree).Execute());
        Assert.True(new BehaviourTreeSequenceNode(tree).Execute());
    }

    [Theory]
    [InlineData(true, false, true)]
    [InlineData(false, true, true)]
    [InlineData(true, true, false)]
    public void A_condition_runs_its_action_when_it_holds_or_when_it_does_not(bool holds, bool isNegate, bool runs)
    {
        var condition = new Check(tree, holds) { IsNegate = isNegate, ActionNode = new Leaf(this, "action", false) };

        // The leaf answers false, yet a condition that runs it returns true: the action's own
        // answer does not count.
        Assert.Equal(runs, condition.Execute());
        Assert.Equal(runs ? 1 : 0, calls.Count);
    }

    [Fact]
    public void An_action_always_succeeds_so_a_sequence_goes_on_and_a_selector_ends()
    {
        var sequence = new BehaviourTreeSequenceNode(tree);
        sequence.AddChild(new Deed(this, "walk"));
        sequence.AddChild(new Deed(this, "peck"));
        var selector = new BehaviourTreeSelectorNode(tree);
        selector.AddChild(sequence);
        selector.AddChild(new Deed(this, "sleep"));

        // The sequence succeeds after both deeds, which ends the selector before it reaches sleep.
        Assert.True(selector.Execute());
        Assert.Equal(["walk", "peck"], calls);
    }

    private bool Run(BehaviourTreeControlNode node, params bool[] answers)
    {
        foreach (var answer in answers)
            node.AddChild(new Leaf(this, answer.ToString(), answer));

        return node.Execute();
    }

    private sealed class Leaf(BehaviourTreeTests test, string name, bool answer) : BehaviourTreeNode(test.tree)
    {
        public override bool Execute()
        {
            test.calls.Add(name);
            return answer;
        }
    }

    private sealed class Check(BehaviourTree tree, bool holds) : BehaviourTreeConditionNode(tree)
    {
        public override bool Condition => holds;
    }

    private sealed class Deed(BehaviourTreeTests test, string name) : BehaviourTreeActionNode(test.tree)
    {
        public override void DoAction() => test.calls.Add(name);
    }
}
