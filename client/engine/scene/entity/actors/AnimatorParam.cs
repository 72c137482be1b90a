/*
 * Hands one named value to an animator through the setter that fits its declared type, and does
 * nothing without an animator.
 */
using Stage;

namespace BrixEngine;

/// <summary>A value for one parameter of an animator.</summary>
public sealed record AnimatorParam(string paraName, object value, AnimatorParamType paraType)
{
    public void ExecuteParam(Animator? animator)
    {
        if (!animator)
            return;

        switch (paraType)
        {
            case AnimatorParamType.TypeFloat:
                // Unboxing needs the exact type: -1f passes, but a boxed int 1 would throw an
                // InvalidCastException.
                animator!.SetFloat(paraName, (float)value);
                break;
            case AnimatorParamType.TypeInt:
                animator!.SetInt(paraName, (int)value);
                break;
            case AnimatorParamType.TypeBool:
                animator!.SetBool(paraName, (bool)value);
                break;
        }
    }
}
