/*
 * Shows one picture with a text, both cut from the string given to OnShow, until its button hides
 * the window by template name.
 */
namespace BrixGame;

/// <summary>A picture and a few words about a feature. It is opened with "picture|text".</summary>
[UILogicHandler(Template)]
public sealed class FunOpenLogic : UILogicBase
{
    private const string Template = "UI-FunOpen";

    private GameTexture? texture;
    private GameLabel? textCompoent;
    private GameButton? CloseMe;

    public override void OnInit()
    {
        texture = Make<GameTexture>("SceneObject:ImgValue");
        textCompoent = Make<GameLabel>("SceneObject:TxValue");
        CloseMe = Make<GameButton>("SceneObject:Button");
        CloseMe?.AddClickCallBack(static _ => Functions.UI.HideUI(Template));
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Opened without a parameter, it keeps the former picture and text.
        if (param is null)
            return;

        // Without a bar the text is null; parts after the second are ignored.
        var parts = ((string)param).Split('|');
        texture?.TextureName = parts[0];
        textCompoent?.Text = parts.ElementAtOrDefault(1);
    }
}
