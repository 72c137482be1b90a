using System.Collections;
using Stage;

namespace BrixGame;

/// <summary>Shows the opening film once, tells when it is over, and goes.</summary>
public sealed class VideoPlayer : Behaviour
{
    private const string FileName = "Open.mp4";

    public static Action? OnMovieEnd { get; set; }

    /// <summary>Tells the end now. The film itself runs on.</summary>
    public void stopVideo()
    {
        executeOnEnd();
        Destroy(this);
    }

    public void executeOnEnd() => OnMovieEnd?.Invoke();

    protected override void OnStart() => StartRoutine(playVideo());

    private IEnumerator playVideo()
    {
        yield return Film.Play(Path.Combine(Folders.Packaged, FileName));
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        stopVideo();
    }
}
