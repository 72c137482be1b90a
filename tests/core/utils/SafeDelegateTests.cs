using Utils;

namespace Tests.Core;

public class SafeDelegateTests
{
    private readonly List<string> calls = [];

    [Fact]
    public void An_empty_holder_calls_nothing_and_answers_the_default()
    {
        SafeAction<int> action = default;
        SafeFunc<string, int> count = default;
        SafeFunc<string> name = default;

        action.SafeInvoke(1);

        Assert.True(action.IsNull);
        Assert.Equal(0, count.SafeInvoke("a"));
        Assert.Null(name.SafeInvoke());
    }

    [Fact]
    public void A_handler_added_again_moves_to_the_end()
    {
        SafeAction action = default;
        action += First;
        action += Second;
        action += First;

        action.SafeInvoke();

        Assert.Equal(["second", "first"], calls);
    }

    [Fact]
    public void Removing_takes_the_last_occurrence_and_ignores_strangers()
    {
        SafeAction action = (Action)First + Second + First;
        action -= First;
        action -= () => { };

        action.SafeInvoke();
        Assert.Equal(["first", "second"], calls);

        action -= Second;
        action -= First;
        Assert.True(action.IsNull);
    }

    [Fact]
    public void The_last_provider_answers_and_all_are_called()
    {
        SafeFunc<int> provider = default;
        provider += () => { calls.Add("one"); return 1; };
        provider += () => { calls.Add("two"); return 2; };

        Assert.Equal(2, provider.SafeInvoke());
        Assert.Equal(["one", "two"], calls);
    }

    [Fact]
    public void A_change_during_a_call_takes_effect_at_the_next()
    {
        SafeAction action = default;
        Action once = null!;
        once = () => { calls.Add("once"); action -= once; action += Second; };
        action += once;
        action += First;

        action.SafeInvoke();
        Assert.Equal(["once", "first"], calls);

        action.SafeInvoke();
        Assert.Equal(["once", "first", "first", "second"], calls);
    }

    [Fact]
    public void Disposing_empties_the_holder_but_not_its_copies()
    {
        SafeAction action = (Action)First;
        var copy = action;
        action.Dispose();

        copy.SafeInvoke();

        Assert.True(action.IsNull);
        Assert.Equal(["first"], calls);
    }

    private void First() => calls.Add("first");

    private void Second() => calls.Add("second");
}
