/*
 * Wraps a plain bool in a new variable, so fields can start from a literal.
 */
namespace Tessel;

public sealed class FsmBool : FsmVariable<bool>
{
    public static implicit operator FsmBool(bool value) => new() { value = value };
}
