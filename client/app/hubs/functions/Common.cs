/*
 * Static queries for the joystick's state; unlike its sibling classes, this one lacks the
 * ForScripts mark.
 */
using System.Numerics;
using Utils;

namespace BrixGame.Functions;

/// <summary>The joystick's state.</summary>
public static class Common
{
    public static SafeFunc<Vector3> GetStickDirection;
    public static SafeFunc<bool> StickIsActive;
    public static SafeFunc<float> GetStickDegree;
}
