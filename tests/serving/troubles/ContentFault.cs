namespace Tests.Serving;

/// <summary>A way in which a server can fail a client.</summary>
public enum ContentFault
{
    None,
    NotFound,
    Empty,

    /// <summary>The file lacks its last byte.</summary>
    Short,

    /// <summary>The file is as long as it should be, but not the same.</summary>
    Altered,

    /// <summary>The first half comes, and then nothing more.</summary>
    Stall,

    /// <summary>The file comes, and then more and more.</summary>
    Endless,
}
