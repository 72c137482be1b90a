/*
 * Static hooks for the drag that places a new animal: moves pass world vectors to the handlers,
 * parameterless actions end the drag or hide its UI, and functions return state to the caller.
 */
using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Placing a new animal.</summary>
[ForScripts]
public static class AnimalOper
{
    public static SafeAction<Vector3, bool> CrateAnimalingDragMove;
    public static SafeAction<object?> PreloadAnimalRes;
    public static SafeAction CrateAnimalDragEnd;
    public static SafeFunc<bool> GetIsActive;
    public static SafeAction<Vector3> AnimalInBorderMove;
    public static SafeAction<Vector3, Vector3, bool> AnimalOperDrag;
    public static SafeAction AnimalOperUIHide;
    public static SafeFunc<int, int> GetAnimalListSn;
}
