namespace Stage;

/// <summary>What a pass has to do with the depth buffer.</summary>
public enum DepthMode
{
    /// <summary>Draws over everything.</summary>
    Off,

    /// <summary>Is hidden by what is nearer, and hides nothing itself.</summary>
    Test,

    /// <summary>Is hidden by what is nearer and hides what is farther.</summary>
    Write,

    /// <summary>Like <see cref="Write"/>, but hidden by what is just as near too: where its own triangles lie on each other, only the first shows.</summary>
    Once,
}
