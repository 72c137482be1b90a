namespace Stage;

/// <summary>A value over time, smooth between its keys (cubic Hermite). Outside of them it holds the end values unless it wraps.</summary>
[TemplateRecord]
public sealed class Curve
{
    private List<Keyframe> keys = [];

    public Curve() { }

    public Curve(params IEnumerable<Keyframe> keys)
    {
        foreach (var key in keys)
            Add(key);
    }

    /// <summary>In the order of their times.</summary>
    public List<Keyframe> Keys
    {
        get => keys;
        set
        {
            keys = value;
            keys.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        }
    }

    /// <summary>What the curve does before its first key.</summary>
    public WrapMode Before { get; set; }

    /// <summary>What the curve does after its last key.</summary>
    public WrapMode After { get; set; }

    /// <summary>A straight line between two points.</summary>
    public static Curve Line(float from, float to, float length = 1)
    {
        var slope = (to - from) / length;
        return new Curve(new Keyframe(0, from, slope, slope), new Keyframe(length, to, slope, slope));
    }

    /// <summary>Adds a key and returns its place; -1 when there is one at that time already.</summary>
    public int Add(Keyframe key)
    {
        var at = keys.Count;
        while (at > 0 && keys[at - 1].Time >= key.Time)
            at--;
        if (at < keys.Count && keys[at].Time == key.Time)
            return -1;
        keys.Insert(at, key);
        return at;
    }

    public void RemoveAt(int index) => keys.RemoveAt(index);

    /// <summary>Replaces a key, whose time may differ, and returns its new place.</summary>
    public int Move(int index, Keyframe key)
    {
        var old = keys[index];
        keys.RemoveAt(index);
        var at = Add(key);
        return at >= 0 ? at : Add(old);
    }

    public float Evaluate(float time)
    {
        if (keys.Count == 0)
            return 0;
        var (first, last) = (keys[0].Time, keys[^1].Time);
        if (time < first || time > last)
            time = first + Clips.Wrap(time - first, last - first, time < first ? Before : After);

        var next = 0;
        while (next < keys.Count && keys[next].Time <= time)
            next++;
        if (next == 0)
            return keys[0].Value;
        if (next == keys.Count)
            return keys[^1].Value;

        var (a, b) = (keys[next - 1], keys[next]);
        if (float.IsInfinity(a.OutTangent) || float.IsInfinity(b.InTangent))
            return a.Value;
        var h = new Hermite((time - a.Time) / (b.Time - a.Time), b.Time - a.Time);
        return a.Value * h.From + a.OutTangent * h.FromSlope + b.InTangent * h.ToSlope + b.Value * h.To;
    }
}
