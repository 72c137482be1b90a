using Stage;

namespace BrixGame;

/// <summary>Where models, actors and particles belong that stand in a screen.</summary>
internal static class ScreenLayer
{
    /// <summary>The UI's layer, or the one that nobody draws while the widget's screen is hidden.</summary>
    public static int Of(GameUIComponent widget)
    {
        // The cells of recycling lists belong to no screen, but their canvas tells.
        var isHidden = widget.LogicHandler?.Frame is { RealShow: false }
            || widget.sceneObject!.GetInParents<Canvas>(includeInactive: true)?.SceneObject.Layer == Window.UI_HideLayer;
        return isHidden ? Window.UI_HideLayer : LayerDef.UI;
    }

    /// <summary>The sorting order of the widget's screen.</summary>
    public static int OrderOf(GameUIComponent widget) =>
        (widget.LogicHandler?.Canvas ?? widget.sceneObject!.GetInParents<Canvas>(includeInactive: true))?.DrawnOrder ?? 0;
}
