/*
 * Checks the pop-up for a decoration and the effect that a decoration carries. The constructor
 * loads the pop-up's template and points the static Functions.Net.Send at a list, so a tap can be
 * judged by the messages that land there. The tests open the pop-up through Functions.UI.ShowUI,
 * let frames pass, and then read the scene below the Buttons path.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;
using Functions = BrixGame.Functions;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class DecorationTests : FieldFixture
{
    private const string Buttons = "UI Root/UI-zhuangshi/OperationRoot/Image/HorizontalGroup";

    /// <summary>
    /// xUnit makes a new instance for each test, so the list starts empty each time.
    /// </summary>
    private readonly List<object> sent = [];

    public DecorationTests()
    {
        AddContent("ui-zhuangshi/UI-zhuangshi.template");
        Functions.Net.Send = new Action<IMessageBase>(sent.Add);
    }

    public override void Dispose()
    {
        base.Dispose();
        Functions.Net.Send.Dispose();
    }

    [Theory]
    [InlineData(true, true, 20)]
    [InlineData(true, false, 70)]
    [InlineData(false, true, 70)]
    public void The_pop_up_offers_what_the_building_allows(bool canStore, bool canRotate, int room)
    {
        Functions.UI.ShowUI("UI-zhuangshi", new DecorationUIConfig { BuildId = 7, CanStorage = canStore, CanRotate = canRotate, Position = new Vector3(90, 200, 0) });
        Frames();

        var group = SceneObject.Find(Buttons)!;
        Assert.Equal((canStore, canRotate), (group.Child("OperationItem")!.ActiveSelf, group.Child("OperationItem1")!.ActiveSelf));
        // The left padding makes up for a missing button: 20 with both shown, 70 with one.
        Assert.Equal(room, group.Get<HorizontalLayoutGroup>()!.Padding.Left);
        // AnchoredPosition is in canvas units; the scaler value turns it back into the pixels that
        // the config was given in.
        Assert.Equal(new Vector2(90, 200), group.Parent!.Rect!.AnchoredPosition * UiKitUtils.CanvasScalerValue);
        Events.ZhuangShiLogic.SynchronizePosition.SafeInvoke(new Vector3(145, 100, 0));
        Assert.Equal(new Vector2(145, 100), group.Parent.Rect.AnchoredPosition * UiKitUtils.CanvasScalerValue);

        // It does not follow out of the window.
        Events.ZhuangShiLogic.SynchronizePosition.SafeInvoke(new Vector3(Screen.Size, 0));
        // Half the width and the full height lead from the anchored point to the upper right
        // corner, which must stop at the corner of the screen.
        var corner = group.Parent.Rect.AnchoredPosition + group.Parent.Rect.Size * new Vector2(0.5f, 1);
        Assert.Equal(Screen.Size, corner * UiKitUtils.CanvasScalerValue);
    }

    [Fact]
    public void It_stays_for_more_turns_and_goes_when_the_building_is_stored()
    {
        Functions.UI.ShowUI("UI-zhuangshi", new DecorationUIConfig { BuildId = 7, CanStorage = true, CanRotate = true, Position = new Vector3(180, 300, 0) });
        Wait(0.5);
        var group = SceneObject.Find(Buttons)!;
        Tap(group.Child("OperationItem1/Image")!);
        Tap(group.Child("OperationItem1/Image")!);
        // Two taps give two messages, both with the BuildId from the config.
        Assert.Equal([7, 7], sent.ConvertAll(static message => ((CSBuildingRotate)message).Id));
        Assert.True(Screens.IsVisible("UI-zhuangshi"));

        sent.Clear();
        Tap(group.Child("OperationItem/Image")!);
        Assert.Equal(7, Assert.IsType<CSBuildingRecycle>(Assert.Single(sent)).Id);
        Assert.False(Screens.IsVisible("UI-zhuangshi"));
    }

    [Fact]
    public void A_decoration_has_one_effect_for_its_life()
    {
        var lamp = ConfBuildingBasics.array.First(static conf => conf.ExtendedField3.Length > 0);
        var decoration = new DecorationsBuild(lamp, true) { ObjectId = 9 };
        decoration.SetPosition(10, 10);
        decoration.OnLoad();
        // The second load is deliberate: it must not take another copy of the effect, or the count
        // below would be 2.
        decoration.OnLoad();
        Frames();
        Assert.Equal(1, Resources.InUseOf(lamp.ExtendedField3));

        decoration.Dispose();
        Assert.Equal(0, Resources.InUseOf(lamp.ExtendedField3));
    }
}
