using Stage;

namespace BrixGame;

/// <summary>Leads to the blur of the scene's camera.</summary>
public class UIEffectBlur : Behaviour
{
    /// <summary>Added when the camera has none; none without a camera.</summary>
    public static BlurFilter? Blurry => field ? field : field = Camera.Main?.SceneObject.GetOrAdd<BlurFilter>();
}
