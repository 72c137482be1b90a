/*
 * Checks how a reward icon flies from the first point of its path to the counter at the last. The
 * constructor builds one reward from the game's own template and keeps its child ExpAdd, the
 * object that moves. Both tests reuse that reward: they set path and amount, start the tween, let
 * frames pass and read the icon back.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class RewardTests : ScreenFixture
{
    private readonly FromBuldindGetThing reward = new();
    private readonly SceneObject icon;

    public RewardTests()
    {
        AddContent("ui-commonoper/Head-FromBuldindGetThing.template");
        Resources.Add("coin.png", new Sprite(new Texture(1, 1, new byte[4]), "coin.png"));
        SceneObject? loaded = null;
        BrixEngine.BrixRootCore.ResMgr.GetAsset("Head-FromBuldindGetThing", (_, thing) => loaded = (SceneObject)thing!);
        reward.Init(loaded!);
        icon = loaded!.Child("ExpAdd")!;
    }

    [Theory]
    [InlineData(5, "+5")]
    [InlineData(-3, "-3")]
    [InlineData(0, null)]
    public void A_reward_flies_to_its_counter_with_its_amount(int count, string? text)
    {
        var arrivals = 0;
        reward.SetPlayEndAction(() => arrivals++);
        reward.SetShowInfo([new(10, 10, 7), new(200, 300, 7), new(400, 900, 7)], new ItemFlyConfig("coin.png", count));
        reward.PlayTween(0.4f);
        Frames(10);
        // The 0.4 given to PlayTween still holds the icon at its start after ten frames.
        Assert.Equal(new Vector2(10, 10), icon.Rect!.AnchoredPosition);

        Frames(40);
        // The points carry a z of 7, yet the icon ends at 0: only x and y count.
        Assert.Equal(new Vector3(400, 900, 0), icon.Rect.AnchoredPosition3D);
        Assert.Equal(1, arrivals);
        Assert.Equal("coin.png", icon.Get<Image>()!.Sprite!.Name);
        Assert.Equal(text, icon.Child("Text") is { ActiveSelf: true } amount ? amount.Get<Text>()!.Content : null);
    }

    [Fact]
    public void An_extra_reward_looks_like_one_and_the_next_does_not()
    {
        // The last round shows that the extra look, picture and scale, is taken off a reused icon.
        foreach (var isExtra in new[] { true, true, false })
        {
            reward.SetShowInfo([new(10, 10, 0), new(400, 900, 0)], new ItemFlyConfig("coin.png", 1) { isExtra = isExtra });
            reward.PlayTween(0);
            Frames(5);
            Assert.Equal(isExtra, icon.Child("Image")!.ActiveSelf);
            Assert.Equal(isExtra, icon.Transform.LocalScale != Vector3.One);
            Frames(40);
            Assert.Equal(Vector3.One, icon.Transform.LocalScale);
        }

        // An empty path moves nothing, so the icon stays where the last flight ended.
        reward.SetShowInfo([], new ItemFlyConfig());
        reward.PlayTween(0);
        Frames(10);
        Assert.Equal(new Vector2(400, 900), icon.Rect!.AnchoredPosition);
    }
}
