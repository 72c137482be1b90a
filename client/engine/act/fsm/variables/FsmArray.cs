/*
 * Wraps a plain object array in a new variable wherever one is expected.
 */
namespace Tessel;

public sealed class FsmArray : FsmVariable<object[]>
{
    public static implicit operator FsmArray(object[] value) => new() { value = value };
}
