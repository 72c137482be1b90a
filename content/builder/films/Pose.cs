namespace Builder.Films;

/// <summary>How a layer of a film stands at some second: its middle in pixels from the frame's, y upwards, and its turn in degrees.</summary>
internal sealed record Pose(float Second, float X = 0, float Y = 0, float Scale = 1, float Turn = 0, float Alpha = 1)
{
    /// <summary>Reads "SECOND [at X Y] [scale S] [turn D] [alpha A]"; what is left out stays as it is here.</summary>
    public Pose Next(SourceLine line)
    {
        var next = this with { Second = line.Value("the second") };
        if (line.Take("at"))
            next = next with { X = line.Value("x"), Y = line.Value("y") };
        if (line.Take("scale"))
            next = next with { Scale = line.Value("the scale") };
        if (line.Take("turn"))
            next = next with { Turn = line.Value("the turn") };
        return line.Take("alpha") ? next with { Alpha = line.Value("the alpha") } : next;
    }

    public static Pose At(float second, List<Pose> poses)
    {
        var index = poses.FindIndex(pose => pose.Second > second);
        if (index <= 0)
            return index == 0 ? poses[0] : poses[^1];

        var (from, to) = (poses[index - 1], poses[index]);
        var share = (second - from.Second) / (to.Second - from.Second);
        return new Pose(second, Mix(from.X, to.X), Mix(from.Y, to.Y), Mix(from.Scale, to.Scale), Mix(from.Turn, to.Turn), Mix(from.Alpha, to.Alpha));

        float Mix(float a, float b) => float.Lerp(a, b, share);
    }
}
