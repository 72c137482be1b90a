using System.Collections;
using Stage;

namespace BrixGame;

/// <summary>Tells when the opening film is over. The game shows no films yet, so that is at once.</summary>
public sealed class VideoPlayer : Behaviour
{
    private const string Film = "Open.mp4";

    public static Action? OnMovieEnd { get; set; }

    /// <summary>Ends the film early.</summary>
    public void stopVideo()
    {
        executeOnEnd();
        Destroy(this);
    }

    public void executeOnEnd() => OnMovieEnd?.Invoke();

    protected override void OnStart() => StartRoutine(playVideo());

    private IEnumerator playVideo()
    {
        Log.Info($"The film {Film} is skipped: the game cannot show films");
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        stopVideo();
    }
}
