/*
 * Checks how ParticleCacheMgr plays, ends and reuses effects, and how a PreparedItem holds its
 * picture. Effects are started by Play at whole X positions, so the numbers that Seen returns tell
 * which of them are still showing. Resources.InUseOf then tells what is held behind the scenes,
 * which the eye alone would miss.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class EffectTests : FieldFixture
{
    private const string Name = "glitter";

    [Fact]
    public void Effects_end_in_time_and_play_again()
    {
        Play(new Vector3(1, 0, 0), 1);
        Play(new Vector3(2, 0, 0), 2);
        Frames();
        Assert.Equal([1, 2], Seen());
        // At 1.1 seconds the first effect, of one second, is over, and the second, of two, still
        // plays.
        Wait(1.1);
        Assert.Equal([2], Seen());
        Wait(1);
        Assert.Empty(Seen());

        Play(new Vector3(3, 0, 0), 1);
        Play(new Vector3(4, 0, 0), 1);
        // No frame has passed since Play: an effect that was loaded before shows at once. Four
        // plays still hold only two objects.
        Assert.Equal([3, 4], Seen());
        Assert.Equal(2, Resources.InUseOf(Name));
    }

    [Fact]
    public void An_effect_does_not_stay_with_what_it_went_with()
    {
        var cart = new SceneObject("cart");
        ParticleCacheMgr.Instance.PlayParticle(Name, cart.Transform, 0.5f);
        Frames();
        Assert.Equal(1, cart.Transform.ChildCount);
        Wait(1);

        Play(new Vector3(5, 0, 0), 1);
        // An effect still tied to the cart would now be moved or hidden with it, and 5 would be
        // missing.
        cart.Transform.Position = new Vector3(9, 0, 0);
        cart.SetActive(false);
        Assert.Equal([5], Seen());
    }

    [Fact]
    public void An_effect_that_comes_too_late_is_not_shown()
    {
        Resources.Delay = static () => 60;
        Play(new Vector3(1, 0, 0), 1);
        Wait(3);
        Assert.Empty(Seen());
        // Zero in use means that the late object was given back and not just left unseen.
        Assert.Equal(0, Resources.InUseOf(Name));
    }

    [Fact]
    public void A_prepared_picture_is_found_by_a_touch_and_takes_its_object_with_it()
    {
        var item = new PreparedItem();
        item.SetResName("lantern.png");
        item.Load2D();
        Frames(3);
        var picture = item.SpriteRenderer!.SceneObject;
        Assert.Same(item, PreparedItem.GetPreparedItem(picture));
        Assert.Equal(120, PreparedItem.ConvertToUI(PreparedItem.Convert(120)), 0.01f);

        item.Dispose();
        // A destroyed scene object converts to false, although the variable still refers to it.
        Assert.Equal((false, 0), ((bool)picture, Resources.InUseOf("lantern.png")));
    }

    private static void Play(Vector3 place, float seconds) => ParticleCacheMgr.Instance.PlayParticle(Name, place, seconds);

    private static IEnumerable<int> Seen() =>
        SceneObject.FindAll<Transform>()
            .Where(static thing => thing.SceneObject.Name.StartsWith(Name, StringComparison.Ordinal))
            .Select(static thing => (int)thing.Position.X)
            .Order();
}
