namespace Stage;

/// <summary>An open camera.</summary>
internal interface ICameraFeed : IDisposable
{
    /// <summary>None while the user has not answered.</summary>
    bool? IsPermitted { get; }

    /// <summary>Brings a picture up to date. The answer is that one, or a new one when there was none of the right size.</summary>
    Texture? Fetch(Texture? picture);
}
