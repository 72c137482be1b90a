/*
 * Works out the pose of one transform at any time from a list of keys sorted by time. Find names
 * the keys on both sides of a time; SampleByTime then blends positions and scales through
 * SampleKeyByTime and slerps rotations, and the earlier key chooses the kind of blend. The
 * SampleByIndex methods skip the search and hand out a stored key as it is. Nothing is cached
 * between calls, so edits to KeyFrames show in the next sample.
 */
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>The keys of one transform, and its pose at any time.</summary>
public sealed class BrixCurvController
{
    /// <summary>Whoever fills them keeps them in the order of their times.</summary>
    public List<BrixCurvKeyFrame> KeyFrames { get; } = [];

    /// <summary>Finds the keys before and after the time; they are the same one on a key and outside of all.</summary>
    public BrixCurveFindIndexResults FindIndexByTime(float t, out int left, out int right)
    {
        (left, right, var result) = Find(t);
        return result;
    }

    public float GetTimeByIndex(int idx) => KeyFrames[idx].Time;

    public bool IsKey(float t) => Find(t).Result == BrixCurveFindIndexResults.ExactMatchFrame;

    /// <summary>
    /// Without keys the result is a neutral pose: position zero, no rotation, scale one. Before the
    /// first key or after the last, the pose of that end key is held.
    /// </summary>
    public void SampleByTime(float t, out Vector3 pos, out Quaternion q, out Vector3 s)
    {
        (pos, q, s) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        if (FindIndexByTime(t, out var left, out var right) == BrixCurveFindIndexResults.FailedNoKeyFrame)
            return;

        var (from, to) = (KeyFrames[left], KeyFrames[right]);
        // When both indices name one key, Share would divide by zero, so the key's own rotation is
        // taken instead.
        var holdsRotation = from.RotationInterpolationType == BrixCurvInterpolationType.Const || left == right;
        pos = SampleKeyByTime(t, from, to, from.PositionInterpolationType, from.Position, to.Position);
        q = holdsRotation ? from.Rotation : Quaternion.Slerp(from.Rotation, to.Rotation, Share(t, from, to));
        s = SampleKeyByTime(t, from, to, from.ScaleInterpolationType, from.Scale, to.Scale);
    }

    public void SampleByIndex(int idx, out Vector3 pos, out Quaternion q, out Vector3 s) =>
        (pos, q, s) = (KeyFrames[idx].Position, KeyFrames[idx].Rotation, KeyFrames[idx].Scale);

    public void SampleByIndex2(
        int idx, out Vector3 pos, out Quaternion q, out Vector3 s,
        out BrixCurvInterpolationType posType, out BrixCurvInterpolationType rotType, out BrixCurvInterpolationType scaleType)
    {
        SampleByIndex(idx, out pos, out q, out s);
        var key = KeyFrames[idx];
        (posType, rotType, scaleType) = (key.PositionInterpolationType, key.RotationInterpolationType, key.ScaleInterpolationType);
    }

    /// <summary>Keys have no slopes for each axis, so the four tangents stay as they are.</summary>
    public void SampleByIndex3(
        int idx, out Vector3 pos, out Quaternion q, out Vector3 s,
        out BrixCurvInterpolationType posType, out BrixCurvInterpolationType rotType, out BrixCurvInterpolationType scaleType,
        ref Vector3 posInTangent, ref Vector3 posOutTangent, ref Vector3 scaleInTangent, ref Vector3 scaleOutTangent) =>
        SampleByIndex2(idx, out pos, out q, out s, out posType, out rotType, out scaleType);

    public Vector3 SampleKeyByTime(float t, BrixCurvKeyFrame left, BrixCurvKeyFrame right, BrixCurvInterpolationType interpMode, Vector3 val, Vector3 val2)
    {
        // Besides holding constant values, this keeps keys of equal time away from Share, which
        // divides by the time between them.
        if (interpMode == BrixCurvInterpolationType.Const || left.Time == right.Time)
            return val;

        if (interpMode == BrixCurvInterpolationType.Linear)
            return Vector3.Lerp(val, val2, Share(t, left, right));

        // The axes are blended one by one, but all three use the same pair of slopes from the two
        // keys.
        return new Vector3(
            SampleBezierByTime(t, left, right, val.X, val2.X),
            SampleBezierByTime(t, left, right, val.Y, val2.Y),
            SampleBezierByTime(t, left, right, val.Z, val2.Z));
    }

    /// <summary>The share of the time stands for the curve's parameter.</summary>
    public float SampleBezierByTime(float t, BrixCurvKeyFrame left, BrixCurvKeyFrame right, float val, float val2)
    {
        // Handles are half as long as the straight line between the keys, measured over time and
        // value together. For keys (0 s, 0) and (3 s, 4) that is 2.5; an OutTangent of 0.75 gives
        // 0.75 / 1.25 = 0.6 of it, so leaving is 1.5.
        var reach = float.Hypot(right.Time - left.Time, val2 - val) / 2;
        var leaving = val + reach * left.OutTangent / float.Hypot(1, left.OutTangent);
        var entering = val2 - reach * right.InTangent / float.Hypot(1, right.InTangent);
        var gone = Share(t, left, right);
        var rest = 1 - gone;
        return rest * rest * rest * val + 3 * gone * rest * rest * leaving + 3 * gone * gone * rest * entering + gone * gone * gone * val2;
    }

    private static float Share(float t, BrixCurvKeyFrame left, BrixCurvKeyFrame right) => (t - left.Time) / (right.Time - left.Time);

    private (int Left, int Right, BrixCurveFindIndexResults Result) Find(float t)
    {
        var last = KeyFrames.Count - 1;
        // The ends are tested before FloatEqual, so a time just before the first key or just after
        // the last is not an exact match, however near it is.
        if (last >= 0 && t < KeyFrames[0].Time)
            return (0, 0, BrixCurveFindIndexResults.BeforeAllKeyFrame);

        if (last >= 0 && t > KeyFrames[last].Time)
            return (last, last, BrixCurveFindIndexResults.AfterAllKeyFrame);

        for (var i = 0; i <= last; i++)
        {
            // With keys at 0, 1 and 3 s, time 2 passes indices 0 and 1 and stops at index 2,
            // giving 1 and 2.
            if (MathUtil.FloatEqual(KeyFrames[i].Time, t))
                return (i, i, BrixCurveFindIndexResults.ExactMatchFrame);

            if (KeyFrames[i].Time > t)
                return (Math.Max(i - 1, 0), i, BrixCurveFindIndexResults.Between2Frames);
        }

        // An empty list ends here; -1 is no usable index, so callers check the result first.
        return (-1, -1, BrixCurveFindIndexResults.FailedNoKeyFrame);
    }
}
