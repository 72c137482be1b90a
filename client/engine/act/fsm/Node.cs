using BrixGame;
using Stage;

namespace Tessel;

/// <summary>The scene object that a machine acts on.</summary>
[ForScripts]
public sealed class Node
{
    public SceneObject? SceneObject;
    public Transform? Transform;
    public ClipPlayer? Animation;

    /// <summary>The names of the clips, as they were when first asked for.</summary>
    private readonly List<string> listAnClip = [];

    public bool checkAnimation() => Animation;

    /// <summary>Whether the object has the clip; if not, the log tells which ones it has.</summary>
    public bool checkAnNameIsExist(string name)
    {
        if (!checkAnimation())
            return false;

        if (listAnClip.Count == 0)
            listAnClip.AddRange(Animation!.States.Select(static state => state.Name));

        if (listAnClip.Contains(name))
            return true;

        string[] lines = [$"播放动画未找到_template = {SceneObject?.Name}", $"播放动画 = [{name}]", .. listAnClip.Select(static (clip, index) => $"{index}=[{clip}]")];
        Log.Error(string.Join('\n', lines));
        return false;
    }

    public void PlayAni(string name, bool crossfade, float crossTime)
    {
        if (!checkAnNameIsExist(name))
            return;

        if (crossfade)
            Animation!.CrossFade(name, crossTime);
        else
            Animation!.Play(name);
    }

    /// <summary>Plays the clip after those that play.</summary>
    public void PlayAniQueued(string name, bool crossfade, float crossTime)
    {
        if (!checkAnNameIsExist(name))
            return;

        if (crossfade)
            Animation!.CrossFadeQueued(name, crossTime);
        else
            Animation!.PlayQueued(name);
    }
}
