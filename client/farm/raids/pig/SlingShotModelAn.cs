/*
 * Chooses the slingshot's clip for the same PLAY_TYPE that PetPigUILogic then hands to the pig.
 */
using Stage;

namespace BrixGame;

/// <summary>The slingshot: it is drawn when the pig comes, and lets go when it flies.</summary>
public class SlingShotModelAn : GameUIModel, IPetPigAnPlay
{
    public void playAn(PLAY_TYPE type)
    {
        switch (type)
        {
            case PLAY_TYPE.Appear:
                // The first clip runs once, then the second loops until another is asked for.
                PlayAni("ready01", "ready02", WrapMode.Once, WrapMode.Loop, true);
                break;
            case >= PLAY_TYPE.Ak_Centre_Failed and <= PLAY_TYPE.Ak_Right_Failed:
                PlayAni("stand", WrapMode.Loop, true);
                break;
            // Shots at guarded and unguarded ships share this clip.
            case >= PLAY_TYPE.Ak_Centre and <= PLAY_TYPE.Ak_Right_Shield:
                PlayAni("fight", WrapMode.Once, true);
                break;
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        TemplateName = "0208-chongwuxiaozhu-dangong";
    }
}
