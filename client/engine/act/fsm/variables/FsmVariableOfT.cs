namespace Tessel;

/// <summary>A variable that holds a value of one type.</summary>
public abstract class FsmVariable<T> : FsmVariable
{
    public T value = default!;

    public override Type VariableType => typeof(T);

    public static implicit operator T(FsmVariable<T> variable) => variable.value;

    /// <exception cref="InvalidCastException">The value is of another type.</exception>
    public override void SetValue(object? value) => this.value = (T)value!;

    public override object? GetValue() => value;

    public override object? GetDefaultValue() => default(T);
}
