/*
 * Checks the handler holders SafeAction and SafeFunc, value types that start out as default and
 * may be added to, subtracted from and invoked even while empty. xUnit makes a new instance of the
 * class for each test case, so the calls list starts empty and records who ran and in what order.
 * The first tests state the rules by hand on a few forms. The two reflection tests repeat them for
 * wider forms: Handler builds a delegate of the wanted type, and Call writes the note that this
 * delegate is expected to leave.
 */
using System.Linq.Expressions;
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
        // An ordinary delegate would run First twice here. The holder goes from [First, Second] to
        // [Second, First], because adding a handler it already has moves that handler instead of
        // repeating it.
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
        // Converting a ready chain keeps its duplicate, unlike +=, so the holder has first,
        // second, first. Removing First takes the last of these and leaves first, second; taking
        // the earlier one would leave second, first.
        SafeAction action = (Action)First + Second + First;
        action -= First;
        // This lambda equals no handler in the list, so the subtraction must change nothing.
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
        // Declared before it is assigned, because the lambda names itself in order to remove
        // itself.
        Action once = null!;
        once = () => { calls.Add("once"); action -= once; action += Second; };
        action += once;
        action += First;

        // The call runs through the list as it stood at its start, so Second, added on the way, is
        // not heard yet. Afterwards the holder has First and Second.
        action.SafeInvoke();
        Assert.Equal(["once", "first"], calls);

        action.SafeInvoke();
        Assert.Equal(["once", "first", "first", "second"], calls);
    }

    [Fact]
    public void Disposing_empties_the_holder_but_not_its_copies()
    {
        SafeAction action = (Action)First;
        // Assigning a value type copies it, so the copy keeps its handler when Dispose empties the
        // other variable.
        var copy = action;
        action.Dispose();

        copy.SafeInvoke();

        Assert.True(action.IsNull);
        Assert.Equal(["first"], calls);
    }

    [Theory]
    [InlineData(typeof(SafeAction<int>))]
    [InlineData(typeof(SafeAction<int, int>))]
    [InlineData(typeof(SafeAction<int, int, int>))]
    [InlineData(typeof(SafeAction<int, int, int, int>))]
    [InlineData(typeof(SafeAction<int, int, int, int, int>))]
    [InlineData(typeof(SafeAction<int, int, int, int, int, int>))]
    [InlineData(typeof(SafeFunc<int>))]
    [InlineData(typeof(SafeFunc<int, int>))]
    [InlineData(typeof(SafeFunc<int, int, int>))]
    [InlineData(typeof(SafeFunc<int, int, int, int>))]
    [InlineData(typeof(SafeFunc<int, int, int, int, int>))]
    public void Holders_of_every_width_keep_the_same_rules(Type kind)
    {
        // SafeInvoke and the two operators are looked up by name alone, which throws if a holder
        // has more than one public overload of them. The conversions do come in two directions, so
        // they are picked by parameter type below.
        var (add, remove, invoke) = (kind.GetMethod("op_Addition")!, kind.GetMethod("op_Subtraction")!, kind.GetMethod("SafeInvoke")!);
        // The second operand of the addition is the plain delegate type that this holder takes.
        var shape = add.GetParameters()[1].ParameterType;
        var (first, second) = (Handler(shape, "first", answer: 1), Handler(shape, "second", answer: 2));
        var arguments = ArgumentsFor(shape);
        var answers = invoke.ReturnType != typeof(void);

        var holder = kind.GetMethod("op_Implicit", [shape])!.Invoke(null, [first]);
        holder = add.Invoke(null, [holder, second]);
        holder = add.Invoke(null, [holder, first]);
        // The order is now second, first, so the answer is that of first, 1. Reflection returns
        // null for a void method, which is why the actions expect null.
        Assert.Equal(answers ? 1 : null, invoke.Invoke(holder, arguments));
        Assert.Equal([Call("second", arguments), Call("first", arguments)], calls);

        holder = remove.Invoke(null, [holder, first]);
        // With one handler left, converting back gives a delegate equal to the one put in.
        Assert.Equal(second, kind.GetMethod("op_Implicit", [kind])!.Invoke(null, [holder]));

        holder = remove.Invoke(null, [holder, second]);
        Assert.Equal(answers ? 0 : null, invoke.Invoke(holder, arguments));
        // Still the two notes from before: the emptied holder called nobody and answered 0.
        Assert.Equal(2, calls.Count);
    }

    [Fact]
    public void A_plain_handler_of_every_width_may_be_empty_too()
    {
        var forms = typeof(EventsExtension).GetMethods().Where(static method => method.Name == "SafeInvoke").ToList();
        // The count is pinned so that an overload added or lost fails here, instead of leaving the
        // loop to cover fewer forms unnoticed.
        Assert.Equal(12, forms.Count);
        foreach (var form in forms)
        {
            // Type parameters all become int, because Handler can only build delegates with int
            // arguments.
            var invoke = form.IsGenericMethod ? form.MakeGenericMethod([.. form.GetGenericArguments().Select(static _ => typeof(int))]) : form;
            var shape = invoke.GetParameters()[0].ParameterType;
            var arguments = ArgumentsFor(shape);
            var answers = invoke.ReturnType != typeof(void);
            // One test instance goes through all the forms, so the notes of the previous one must
            // go.
            calls.Clear();

            // The outer null is the missing target of a static method; the null inside the list is
            // the empty handler itself.
            Assert.Equal(answers ? 0 : null, invoke.Invoke(null, [null, .. arguments]));
            Assert.Equal(answers ? 7 : null, invoke.Invoke(null, [Handler(shape, "only", answer: 7), .. arguments]));
            Assert.Equal([Call("only", arguments)], calls);
        }
    }

    private void First() => calls.Add("first");

    private void Second() => calls.Add("second");

    private static string Call(string name, object[] arguments) => $"{name}({string.Join(", ", arguments)})";

    /// <summary>
    /// Numbers start at 10 and rise with the position, so two arguments give 10 and 11, and a
    /// swapped pair would show in the note.
    /// </summary>
    private static object[] ArgumentsFor(Type shape) => [.. shape.GetMethod("Invoke")!.GetParameters().Select(static parameter => (object)(10 + parameter.Position))];

    /// <summary>A handler of that delegate type, all of whose arguments are numbers, that notes how it was called.</summary>
    private Delegate Handler(Type shape, string name, int answer)
    {
        // The one real body behind all the built delegates; the expression below only packs the
        // arguments into an array for it.
        Func<object[], int> note = arguments =>
        {
            calls.Add(Call(name, arguments));
            return answer;
        };
        var parameters = Array.ConvertAll(ArgumentsFor(shape), static _ => Expression.Parameter(typeof(int)));
        // Expression trees do not box by themselves, so each int needs an explicit conversion to
        // object.
        var boxed = Expression.NewArrayInit(typeof(object), parameters.Select(static parameter => Expression.Convert(parameter, typeof(object))));
        // For a delegate that returns void the lambda drops the int answer, so the same body
        // serves actions and functions.
        return Expression.Lambda(shape, Expression.Invoke(Expression.Constant(note), boxed), parameters).Compile();
    }
}
