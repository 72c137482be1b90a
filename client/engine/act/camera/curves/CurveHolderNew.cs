using System.Globalization;
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A flight of the camera: its place and its rotation over time.</summary>
public sealed class CurveHolderNew : DataAsset
{
    private const float Never = 9.223372e18f;

    /// <summary>Euler degrees. They are for whoever edits the flight; the camera is turned by the four rotation curves.</summary>
    public Curve anglex = new(), angley = new(), anglez = new();

    public Curve posx = new(), posy = new(), posz = new();
    public MotionType mType = MotionType.loop;
    public RotationType rType;

    /// <summary>Whether the flight counts from the pose that the camera has at its start.</summary>
    public bool isLocal = true;

    public Curve rotx = new(), roty = new(), rotz = new(), rotw = new();

    /// <summary>Times and names of animations, in turns.</summary>
    public List<string>? animationStateData;

    public CurveHolderNew()
    {
    }

    public CurveHolderNew(CurveHolderNew other)
    {
        (Name, mType, rType, isLocal) = (other.Name, other.mType, other.rType, other.isLocal);
        animationStateData = other.animationStateData?.ToList();
        foreach (var (own, source) in All.Zip(other.All))
            own.Keys = [.. source.Keys];
    }

    /// <summary>Where the curves of place and angles end.</summary>
    public float MaxTime => MathF.Max(EndOf(posx, posy, posz), EndOf(anglex, angley, anglez));

    /// <summary>Where the flight ends.</summary>
    public float EndTime => mType switch
    {
        MotionType.loop or MotionType.pingpong => Never,
        MotionType.oncepingpong => 2 * MaxTime,
        _ => MaxTime,
    };

    private Curve[] All => [posx, posy, posz, anglex, angley, anglez, rotx, roty, rotz, rotw];

    public static List<string> CoverAnimationDictToList(Dictionary<float, string> dict) =>
        [.. dict.SelectMany(static entry => new[] { entry.Key.ToString(CultureInfo.InvariantCulture), entry.Value })];

    /// <summary>A time that is no number counts as 0; of equal times the later one holds.</summary>
    public static Dictionary<float, string> CoverListToAnimationDict(List<string> list)
    {
        var dict = new Dictionary<float, string>();
        for (var i = 0; i + 1 < list.Count; i += 2)
            dict[float.TryParse(list[i], CultureInfo.InvariantCulture, out var time) ? time : 0] = list[i + 1];

        return dict;
    }

    public bool TimeOut(float time) => EndTime < time;

    public Vector3 GetPosOfCurve(float requestedTime) => Sample(posx, posy, posz, requestedTime);

    public Vector3 GetAnglesOfCurve(float requestedTime) => Sample(anglex, angley, anglez, requestedTime);

    /// <summary>Not normalised.</summary>
    public Quaternion GetRotationOfCurve(float requestedTime) => new(Sample(rotx, roty, rotz, requestedTime), rotw.Evaluate(requestedTime));

    public Vector3 GetStartPosition() => GetPosOfCurve(0);

    public Vector3 GetEndPosition() => GetPosOfCurve(MaxTime);

    public Quaternion GetStartRotation() => GetRotationOfCurve(0);

    public Quaternion GetEndRotation() => GetRotationOfCurve(MaxTime);

    /// <summary>The place at a time of the flight, which may go round or back.</summary>
    public Vector3 GetPositionByType(float time)
    {
        var length = MaxTime;
        if (length == 0)
            return GetPosOfCurve(0);

        var (round, rest) = ((int)(time / length), time % length);
        return GetPosOfCurve(mType switch
        {
            MotionType.loop => rest,
            MotionType.pingpong => round % 2 == 0 ? rest : length - rest,
            MotionType.oncepingpong => round == 1 ? length - rest : time,
            _ => MathF.Min(MathF.Max(time, 0), length),
        });
    }

    /// <summary>The rotation at a time of the flight; it always goes round, never back.</summary>
    public Quaternion GetRotationByType(float time)
    {
        if (time > MaxTime)
            time = MaxTime == 0 ? 0 : time % MaxTime;

        if (rType != RotationType.tangent)
            return GetRotationOfCurve(time);

        var here = GetPositionByType(time);
        return Rotations.FromTo(here, GetPositionByType(time + 0.1f) - here);
    }

    public int AddKey(float time) => AddKey(time, Vector3.Zero, Vector3.Zero);

    /// <summary>Adds a key to all curves and answers its place; -1 when one of them has a key at that time.</summary>
    public int AddKey(float time, Vector3 position, Vector3 euler_angles) =>
        All.Zip(ValuesOf(position, euler_angles), (curve, value) => curve.Add(new Keyframe(time, value))).Min();

    public int AddKeyOnlyPos(float time, Vector3 position) => AddKey(time, position, Vector3.Zero);

    public int AddKeyOnlyAngles(float time, Vector3 euler_angles) => AddKey(time, Vector3.Zero, euler_angles);

    public void ModifyKey(float time, Vector3 position, Vector3 euler_angles)
    {
        foreach (var (curve, value) in All.Zip(ValuesOf(position, euler_angles)))
            CurveUtility.ModifyCurveKey(curve, time, value);
    }

    public void RemoveKey(float time) => Array.ForEach(All, curve => CurveUtility.RemoveKey(curve, time));

    public void Clear() => Array.ForEach(All, CurveUtility.ClearCurve);

    /// <summary>The times at which all curves of place and angles have a key, in hundredths of a second.</summary>
    public List<float> GetFixedFrameTimes()
    {
        Curve[] others = [posy, posz, anglex, angley, anglez];
        return [.. posx.Keys
            .Where(key => others.All(curve => CurveUtility.IsKeyFrame(curve, key.Time)))
            .Select(static key => MathF.Round(key.Time * 100) / 100)];
    }

    /// <summary>Adds keys to the rotation curves from those of the angles.</summary>
    public void CoverEulerAnglesToRotation()
    {
        Curve[] parts = [rotx, roty, rotz, rotw];
        foreach (var key in anglex.Keys)
        {
            var rotation = Rotations.FromEuler(GetAnglesOfCurve(key.Time));
            for (var i = 0; i < parts.Length; i++)
                parts[i].Add(new Keyframe(key.Time, rotation[i]));
        }
    }

    private static float EndOf(Curve x, Curve y, Curve z) =>
        MathF.Max(CurveUtility.GetEndTime(x), MathF.Max(CurveUtility.GetEndTime(y), CurveUtility.GetEndTime(z)));

    private static Vector3 Sample(Curve x, Curve y, Curve z, float time) => new(x.Evaluate(time), y.Evaluate(time), z.Evaluate(time));

    /// <summary>In the order of <see cref="All"/>.</summary>
    private static float[] ValuesOf(Vector3 place, Vector3 euler)
    {
        var turn = Rotations.FromEuler(euler);
        return [place.X, place.Y, place.Z, euler.X, euler.Y, euler.Z, turn.X, turn.Y, turn.Z, turn.W];
    }
}
