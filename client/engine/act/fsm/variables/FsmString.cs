/*
 * Wraps a plain string in a new variable, which starts without a name.
 */
namespace Tessel;

public sealed class FsmString : FsmVariable<string>
{
    public static implicit operator FsmString(string value) => new() { value = value };
}
