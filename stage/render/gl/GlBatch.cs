namespace Stage;

/// <summary>One call to the graphics card: a single draw of the queue, or several small ones joined into a run of indices.</summary>
internal struct GlBatch
{
    /// <summary>The place in the queue of the (first) draw, which stands for the state of all.</summary>
    public int Item;

    public bool IsJoined;

    /// <summary>For joined draws, the run in the stream's indices.</summary>
    public int Start, Count;

    /// <summary>For skinned draws, where the bones begin in the stream, in bytes.</summary>
    public int Bones;

    /// <summary>Whether what was drawn before no longer hides anything.</summary>
    public bool ClearsDepth;
}
