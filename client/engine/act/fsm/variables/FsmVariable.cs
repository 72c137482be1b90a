/*
 * Gives variables of different types one untyped face, so callers can read and set them as
 * objects.
 */
namespace Tessel;

/// <summary>A value of an action, a condition or a machine.</summary>
public abstract class FsmVariable
{
    private const string NoName = "None";

    public bool isHidden;
    public bool isShared;
    public string name = NoName;
    public string group = "Default";

    public virtual string Name => name;

    /// <summary>
    /// Goes by the name alone, whatever value the variable holds.
    /// </summary>
    public bool IsNone => name == NoName;

    public abstract Type VariableType { get; }

    public abstract void SetValue(object? value);

    public abstract object? GetValue();

    public abstract object? GetDefaultValue();
}
