/*
 * Checks that MsgHandler calls handlers by message id and parses for scripts only on demand.
 * Registrations are static and outlive a test, so the tests take back their own; the handlers
 * write to calls, which shows order and number.
 */
using Utils;

namespace Tests.Wire;

public sealed class MsgHandlerTests
{
    // No message of the game has these ids, so that no other test is disturbed.
    private const int Id = 900_001, ScriptId = 900_002;

    private readonly List<string> calls = [];

    [Fact]
    public void Handlers_are_called_once_each_in_order_also_after_one_that_fails()
    {
        MsgHandler.Reg(Id, First);
        MsgHandler.Reg(Id, Failing);
        MsgHandler.Reg(Id, Second);
        // Registering First again moves it to the end instead of adding a second call.
        MsgHandler.Reg(Id, First);

        MsgHandler.Call(Id, "x");
        Assert.Equal(["failing", "second x", "first x"], calls);

        MsgHandler.UnReg(Id, First);
        MsgHandler.UnReg(Id, Failing);
        MsgHandler.UnReg(Id, Second);
        MsgHandler.UnReg(Id, Second);
        MsgHandler.Call(Id, "y");
        Assert.Equal(3, calls.Count);
    }

    [Fact]
    public void Scripts_read_only_the_messages_that_they_have_asked_for()
    {
        int parsed = 0;
        MsgHandler.FindScriptMethod = (type, method, count) => arguments => $"{type}.{method}/{count}: {arguments[0]} #{++parsed}";
        // No script has registered the id, so the parser is not run; the #1 below confirms that.
        Assert.Null(MsgHandler.ParseScriptMesage(ScriptId, [], 0, 0));

        MsgHandler.RegScript(ScriptId, First);
        object message = MsgHandler.ParseScriptMesage(ScriptId, [], 0, 0)!;
        MsgHandler.CallScript(ScriptId, message);
        Assert.Equal([$"first BrixGame.Message.MsgParser.Parse/2: {ScriptId} #1"], calls);

        MsgHandler.UnRegScript(ScriptId, First);
        // An id that was once asked for is still parsed after its handler has gone.
        Assert.NotNull(MsgHandler.ParseScriptMesage(ScriptId, [], 0, 0));
        // The hook is static and would otherwise stay in place for other tests.
        MsgHandler.FindScriptMethod = null;
    }

    private void First(object message) => calls.Add($"first {message}");

    private void Second(object message) => calls.Add($"second {message}");

    private void Failing(object message)
    {
        calls.Add("failing");
        throw new InvalidOperationException("on purpose");
    }
}
