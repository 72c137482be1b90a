namespace BrixEngine;

/// <summary>The kind of value that an <see cref="AnimatorParam"/> holds.</summary>
public enum AnimatorParamType
{
    TypeBool = 0,
    TypeInt = 1,
    TypeFloat = 2,
}
