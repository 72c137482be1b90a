using Stage;

namespace BrixGame;

/// <summary>The page about the game. There is nothing to set on it.</summary>
public sealed class SettingAdvancedUI : SettingPage
{
    private GameButton? btnOk;

    protected override void OnInit()
    {
        base.OnInit();
        btnOk = Make<GameButton>("BG:Photograph:queryBtn");
        btnOk?.AddClickCallBack(OnClickBtn);
    }

    private static void OnClickBtn(SceneObject clicked)
    {
    }
}
