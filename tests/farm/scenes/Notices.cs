/*
 * Shows the floating notices on top of the field that Fields builds. Open lets that scene set
 * itself up and waits briefly, because Show picks plots out of the game's shared list by index.
 * Show then hangs raid notices on two plots, binds a label to an empty object on a third, and puts
 * up two decorations, one of which gets a long tap.
 */
using System.Numerics;
using BrixGame;
using msg;
using Stage;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>What floats over the farm to be read and tapped: raids, closed land, and the buttons of a lifted decoration.</summary>
internal sealed class Notices : ITestScene
{
    public void Open(GameLoop loop)
    {
        new Fields().Open(loop);
        // Once the plots are shown.
        TimerMod.SetTimeout(Show, 0.2f);
    }

    private static void Show()
    {
        var plots = Building.blockListSet;
        // The indices need at least 13 plots in the list. One raid succeeds and one fails, with
        // names in Latin and in Chinese letters, so both looks and both scripts are seen.
        plots[12].ShowUIBlock(Raid("Captain Biscuit", succeeded: true));
        plots[7].ShowUIBlock(Raid("小麦", succeeded: false));

        var land = new SceneObject("land");
        land.Transform.Position = plots[1].Position;
        // The label exists only once its asset has come, so it is made and handed to the head UI
        // inside the callback. It follows the transform of the empty object.
        DisplayObjCacheMgr.Instance.GetOrLoadAsset("Head-UnLockAreaHeadUI", (_, thing) =>
        {
            var label = GameUIComponent.Make<UnLockAreaHeadUI>((SceneObject)thing!, null, null)!;
            label.SetInfo(12);
            BrixGame.Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
            {
                ActorID = 5,
                BindPoint = land.Transform,
                TemplateType = typeof(UnLockAreaHeadUI),
                UiCommpoent = label,
            });
        });

        var lamp = Decorate(14);
        Decorate(15);
        // The long tap comes a little later than OnLoad, not in the same frame.
        TimerMod.SetTimeout(lamp.LongTapBuilding, 0.3f);
    }

    /// <summary>Puts up one of the decorations that have an effect of their own.</summary>
    private static DecorationsBuild Decorate(int column)
    {
        // Column 14 takes the first decoration that matches and column 15 the second; ElementAt
        // throws if the table has fewer.
        var conf = ConfBuildingBasics.array.Where(static conf => conf is { Storage: true, Rotate: true, ExtendedField3.Length: > 0 }).ElementAt(column - 14);
        var decoration = new DecorationsBuild(conf, true) { ObjectId = column };
        decoration.SetPosition(column, 38);
        decoration.OnLoad();
        return decoration;
    }

    private static DBuildStealInfo Raid(string name, bool succeeded) => new()
    {
        Buildid = 1,
        HumanID = 2,
        HumanName = name,
        Level = 17,
        ModSn = 3,
        Gender = succeeded ? 0 : 1,
        Nation = ConfState.array[0].sn,
        ItemList = [new DItem { Id = 101, Num = 2 }],
        Result = succeeded,
    };
}
