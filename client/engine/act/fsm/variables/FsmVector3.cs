/*
 * Wraps a plain vector in a new variable, which starts without a name.
 */
using System.Numerics;

namespace Tessel;

public sealed class FsmVector3 : FsmVariable<Vector3>
{
    public static implicit operator FsmVector3(Vector3 value) => new() { value = value };
}
