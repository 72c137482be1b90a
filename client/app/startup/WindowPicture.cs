using System.Collections;
using Stage;

namespace BrixGame;

/// <summary>Keeps a file that shows what the window shows.</summary>
public sealed class WindowPicture : Behaviour
{
    private const float Pause = 1;

    public string File = "";

    protected override void OnStart()
    {
        SceneObject.KeepAcrossScenes();
        StartRoutine(Run());
    }

    private IEnumerator Run()
    {
        while (true)
        {
            yield return Wait.RealSeconds(Pause);
            yield return Wait.EndOfFrame;
            // Whoever looks at it must never find half a picture.
            Rendering.SaveScreen(File + ".new");
            System.IO.File.Move(File + ".new", File, overwrite: true);
        }
    }
}
