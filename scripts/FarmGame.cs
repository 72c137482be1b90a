using Utils;

namespace BrixGame;

/// <summary>The entry of the downloaded game scripts.</summary>
public static class FarmGame
{
    /// <summary>Adds the scripts' modules. They stand before the game's own ones and are started with them.</summary>
    public static void Initialize(ModuleMgr modules)
    {
        // The clocks come first: everything else in the frame reads them.
        modules.AddModule(new ClockMod());
        // An errand has ended before anybody hears its answer: he may ask for the same again at once.
        modules.AddModule(new Errands());
        var login = new LoginModScript();
        modules.AddModule(login);
        modules.AddModule(new ConnectionMod(login));
        modules.AddModule(new Gains());
        modules.AddModule(new Curtain());

        var (homestead, wilderness, view) = (new Homestead(), new Wilderness(), new FarmView());
        var farm = new FarmScene();
        modules.AddModule(new Catalogue());
        modules.AddModule(new HomecomingMod(farm, homestead, wilderness));
        modules.AddModule(homestead);
        modules.AddModule(wilderness);
        modules.AddModule(new Visits(farm, homestead, wilderness));
        modules.AddModule(new Friends());
        modules.AddModule(new Talk());
        modules.AddModule(new PrivateChats());
        modules.AddModule(new Letters());
        modules.AddModule(new AchievementBook());
        modules.AddModule(new Purchases());
        modules.AddModule(new Sharing());
        modules.AddModule(new Languages());
        modules.AddModule(new SoundSample());
        modules.AddModule(new Reports());
        modules.AddModule(new Fields());
        modules.AddModule(new Orchard());
        modules.AddModule(new Workshops());
        modules.AddModule(new Harbour());
        modules.AddModule(new Raids());
        modules.AddModule(new Patience());
        modules.AddModule(new Placing());
        modules.AddModule(new FirstSteps());
        modules.AddModule(view);
        modules.AddModule(new FarmHand(view));
        modules.AddModule(new Outings(farm));
        modules.AddModule(new Developers());
    }
}
