/*
 * Holds an int; SetValue rounds halves to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4.
 */
using System.Globalization;

namespace Tessel;

public sealed class FsmInt : FsmVariable<int>
{
    public static implicit operator FsmInt(int value) => new() { value = value };

    /// <summary>Takes any kind of number.</summary>
    public override void SetValue(object? value) => this.value = Convert.ToInt32(value, CultureInfo.InvariantCulture);
}
