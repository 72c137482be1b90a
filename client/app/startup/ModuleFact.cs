using BrixGame.Net;
using Utils;

namespace BrixGame;

/// <summary>The game's own modules, in the order in which they are ticked. Those of the scripts stand before them.</summary>
public static class ModuleFact
{
    public static void CreateModules(ModuleMgr manager)
    {
        manager.AddModule(new PreLoadMod());
        manager.AddModule(new LanguageMod());
        manager.AddModule(new CountDownMod());
        manager.AddModule(new NetMod());
        manager.AddModule(new InputMod());
        manager.AddModule(FrameMgr.Instance);
        manager.AddModule(TimerMod.Instance);
        manager.AddModule(new LocalNotifyMod());
        manager.AddModule(new AnalyticsMod());
        manager.AddModule(new EffectCameraMod());
        manager.AddModule(new ShipMod());
        manager.AddModule(SettingMod.Instance);
        manager.AddModule(HeadMod.Instance);
        manager.AddModule(TemplateTextMod.Instance);
        manager.AddModule(PlatformFriendsMod.Instance);
    }
}
