/*
 * Holds a float and converts where the base would cast, so a boxed int 3 becomes 3 and null
 * becomes 0.
 */
using System.Globalization;

namespace Tessel;

public sealed class FsmFloat : FsmVariable<float>
{
    public static implicit operator FsmFloat(float value) => new() { value = value };

    /// <summary>Takes any kind of number.</summary>
    public override void SetValue(object? value) => this.value = Convert.ToSingle(value, CultureInfo.InvariantCulture);
}
