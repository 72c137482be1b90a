/*
 * Checks how the owner's Update treats components that end, are disabled or are added during the
 * pass, using parts that log their calls into one shared list.
 */
using BrixEngine.Implement;

namespace Tests.Core;

public class ComponentObjectTests
{
    private readonly ComponentObject owner = new();
    private readonly List<string> calls = [];

    [Fact]
    public void A_component_whose_life_is_over_leaves_without_costing_the_next_its_turn()
    {
        // Two neighbours leave during one pass: "short" after its update, "off" without one
        // because it is disabled. If removal shifted the loop's position, "last" would be skipped.
        Add("short").LifeOver = true;
        Add("off", enable: false).LifeOver = true;
        var last = Add("last");
        // Added in mid-pass, "late" still gets its turn in the same Update, leaving two
        // components.
        last.OnFirstUpdate = () => Add("late");

        owner.Update();

        Assert.Equal(["short update", "short end", "off end", "last update", "late update"], calls);
        Assert.Equal(2, owner.GetComponentCount());
    }

    [Fact]
    public void Switching_on_makes_a_missing_component_and_switching_off_does_not()
    {
        owner.EnableComponent<Part>(false);
        Assert.Null(owner.GetComponent<Part>());

        owner.EnableComponent<Part>(true);
        Assert.Same(owner, owner.GetComponent<Part>()!.Owner);
    }

    private Part Add(string name, bool enable = true)
    {
        var part = new Part { Name = name, Calls = calls, Enable = enable };
        owner.AddComponent(part);
        return part;
    }

    private sealed class Part : BrixBaseComponent
    {
        public string Name = "";
        public List<string> Calls = [];
        public Action? OnFirstUpdate;

        public override void Update()
        {
            Calls.Add(Name + " update");
            OnFirstUpdate?.Invoke();
            // Cleared after its first use, or further updates would add more parts.
            OnFirstUpdate = null;
        }

        public override void OnDestroy() => Calls.Add(Name + " end");
    }
}
