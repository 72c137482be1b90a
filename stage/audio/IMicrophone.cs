namespace Stage;

/// <summary>A microphone that is switched on, until it is disposed.</summary>
public interface IMicrophone : IDisposable
{
    /// <summary>Whether it can be heard; null while it is being switched on.</summary>
    bool? IsOpen { get; }

    /// <summary>Takes what was heard since the last time, as far as it fits, and answers how many samples that are.</summary>
    int Read(Span<short> samples);
}
