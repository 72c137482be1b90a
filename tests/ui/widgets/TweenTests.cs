/*
 * Checks how tweens run over time: their ends and styles, easings, finish callbacks, delays and
 * groups, and then the button feedback, the picture films and a position helper that build on
 * moving things. Most tests add a tween to an object, set it up and let Frames play it; a tween
 * that is added enabled starts by itself, so tests that start one by hand disable it first.
 * Clock.Advance before Frames makes one long frame, the case in which ends and delays are easily
 * missed. Tests of plain tweens use the bare object thing, while those of widgets build on the
 * fixture's Root.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class TweenTests : WidgetFixture
{
    private readonly SceneObject thing;

    public TweenTests() => thing = new SceneObject("thing");

    /// <summary>
    /// After 1.3 s a loop is 0.3 into its second round and a ping-pong is on its way back at 0.7.
    /// After 2.2 s the ping-pong goes forward again and shows 0.2.
    /// </summary>
    [Theory]
    [InlineData(UITweener.Style.Once, 1.3f, 1f, false)]
    [InlineData(UITweener.Style.Loop, 1.3f, 0.3f, true)]
    [InlineData(UITweener.Style.PingPong, 1.3f, 0.7f, true)]
    [InlineData(UITweener.Style.PingPong, 2.2f, 0.2f, true)]
    public void Beyond_its_end_a_tween_stops_or_goes_round(UITweener.Style style, float seconds, float shown, bool goesOn)
    {
        var tween = thing.Add<TweenPositionX>();
        (tween.to, tween.style, tween.ignoreTimeScale) = (1, style, false);
        // At ten frames a second 1.3 s are 13 frames, and with the empty first one 14.
        Time.TargetFrameRate = 10;
        // The first frame has no length yet.
        Frames(1 + (int)MathF.Round(seconds * 10));

        Assert.Equal(shown, thing.Transform.LocalPosition.X, 0.001f);
        Assert.Equal(goesOn, tween.Enabled);
    }

    [Fact]
    public void All_easings_lead_from_start_to_end()
    {
        foreach (var type in Enum.GetValues<EaseType>())
        {
            // Both ends must be met by springing easings too. The limit of 0.05 below is fifty
            // times the average step of 0.001, which leaves room for steep parts but not for a
            // leap.
            Assert.Equal(10, EaseManager.EasingFromType(10, 20, 0, type), 0.001f);
            Assert.Equal(20, EaseManager.EasingFromType(10, 20, 1, type), 0.001f);
            // No easing jumps.
            for (var i = 0; i < 1000; i++)
                Assert.InRange(Math.Abs(EaseManager.EasingFromType(0, 1, (i + 1) / 1000f, type) - EaseManager.EasingFromType(0, 1, i / 1000f, type)), 0, 0.05f);
        }
    }

    [Theory]
    [InlineData(EaseType.easeOutBack, 0.7f, 1)]
    [InlineData(EaseType.easeInBack, 0.3f, -1)]
    public void A_tween_springs_beyond_its_ends_whatever_its_curve(EaseType ease, float share, int side)
    {
        var tween = thing.Add<TweenPositionX>();
        (tween.to, tween.easeType) = (100, ease);
        tween.Sample(share, false);
        var sprung = thing.Transform.LocalPosition.X;
        // Without a curve the same share must give the same place, so the default curve may
        // neither bend the easing nor cut off what lies beyond 0 and 1.
        tween.animationCurve = null;
        tween.Sample(share, false);

        Assert.True(side > 0 ? sprung > 105 : sprung < -5);
        Assert.Equal(thing.Transform.LocalPosition.X, sprung, 0.01f);
    }

    [Fact]
    public void A_finish_callback_can_put_another_in_the_place_of_all()
    {
        var calls = new List<string>();
        var tween = thing.Add<TweenPositionX>();
        tween.duration = 0.1f;
        // SetOnFinished replaces the whole list, here while that list is being run. The new
        // callback must wait for the next end, hence one "first" and then a "second" for each of
        // the two later rounds.
        tween.SetOnFinished(() =>
        {
            calls.Add("first");
            tween.SetOnFinished(() => calls.Add("second"));
        });

        for (var i = 0; i < 3; i++)
        {
            tween.ResetToBeginning();
            tween.PlayForward();
            Frames(6);
        }

        Assert.Equal(["first", "second", "second"], calls);
    }

    [Fact]
    public void Finish_callbacks_run_at_every_end_or_once_and_a_failing_one_stops_nobody()
    {
        var calls = new List<string>();
        var tween = thing.Add<TweenPositionX>();
        tween.duration = 0.1f;
        // The throwing callback is added first, so the others are reached only if its exception is
        // caught for it alone.
        tween.AddOnFinished(() => throw new InvalidOperationException("oops"));
        tween.AddOnFinished(() => calls.Add("each"));
        EventDelegate.Add(tween.onFinished, () => calls.Add("once"), oneShot: true);
        Frames(6);
        tween.ResetToBeginning();
        tween.PlayForward();
        Frames(6);
        Assert.Equal(["each", "once", "each"], calls);
        // The static current must be cleared even when a callback has thrown.
        Assert.Null(UITweener.current);

        // The lambdas capture the variable calls and not the list, so a late call from the first
        // tween would show up in the new list as well.
        var other = new SceneObject("other").Add<TweenPositionX>();
        (other.duration, calls) = (0.1f, []);
        other.AddOnFinished(() => calls.Add("other"));
        Frames(6);
        Assert.Equal(["other"], calls);
    }

    [Fact]
    public void Starting_a_tween_from_code_leaves_those_that_show_the_object_alone()
    {
        var show = thing.Add<TweenScale>();
        show.style = UITweener.Style.OnShow;
        var grouped = thing.Add<TweenScale>();
        grouped.tweenGroup = 2;

        // Begin may take over a tween that is already on the object, but neither one with the
        // style OnShow nor one of another group. The second call finds the pulse of the first and
        // reuses it.
        var pulse = TweenScale.Begin(thing, 0.2f, new Vector3(2));
        Assert.NotSame(show, pulse);
        Assert.NotSame(grouped, pulse);
        Assert.Same(pulse, TweenScale.Begin(thing, 0.2f, Vector3.One));
    }

    [Fact]
    public void A_group_tells_when_its_last_tween_has_ended()
    {
        foreach (var (delay, number) in new[] { (0.1f, 1), (0.3f, 1), (0.9f, 2) })
        {
            var tween = new SceneObject("part", thing).Add<TweenPositionX>();
            (tween.delay, tween.duration, tween.tweenGroup, tween.Enabled) = (delay, 0.1f, number, false);
        }

        var ends = 0;
        var group = BrixGUITools.GetTweenGroupByIndex(thing, 1);
        group.TweenPlayEndAction = () => ends++;
        group.CacheTweensDelayTime();
        group.ResetAndPlayForwardByDelay(0.2f);
        // The second call replaces the first: 0.2 is added to the remembered delays 0.1 and 0.3,
        // not to those the first call has set.
        group.ResetAndPlayForwardByDelay(0.2f);
        Assert.Equal([0.3f, 0.5f], group.Tweens.Select(static tween => tween.delay));

        // The last tween of the group ends after 0.5 + 0.1 = 0.6 s, which lies between 15 and 21
        // frames. The tween with number 2 has no say in it.
        Frames(15);
        Assert.Equal(0, ends);
        Frames(6);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void A_group_that_begins_in_a_long_frame_is_seen_and_tells_its_end()
    {
        var tween = thing.Add<TweenPositionX>();
        (tween.to, tween.duration, tween.Enabled) = (1, 0.5f, false);
        var ends = 0;
        var group = BrixGUITools.GetTweenGroupByIndex(thing, 0);
        group.TweenPlayEndAction = () => ends++;

        // This frame lasts 2 s. If the group counted it as playing time, its tween of 0.5 s would
        // be over before anyone saw it.
        Clock.Advance(2);
        Frames();
        group.ResetAndPlayForward();
        Assert.InRange(thing.Transform.LocalPosition.X, 0, 0.1f);
        Frames(10);
        Assert.Equal(0, ends);
        Frames(10);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void A_tween_that_is_turned_round_by_the_end_of_another_tells_its_own_after_a_long_frame_too()
    {
        var (other, tween) = (thing.Add<TweenPositionY>(), thing.Add<TweenPositionX>());
        (other.duration, tween.duration) = (0.5f, 2);
        var ends = 0;
        // The other tween ends within the long frame and turns this one round there. This one has
        // run for less than 0.5 s, so a step of 1 s back takes it to its start, and that end must
        // be told.
        other.AddOnFinished(tween.PlayReverse);
        tween.AddOnFinished(() => ends++);
        Frames(10);
        Clock.Advance(1);
        Frames(3);

        Assert.Equal(1, ends);
    }

    [Fact]
    public void A_tween_whose_delay_ends_in_a_long_frame_counts_only_what_is_left_of_it()
    {
        var tween = thing.Add<TweenPositionX>();
        (tween.to, tween.duration, tween.delay, tween.Enabled) = (1, 0.5f, 0.9f, false);
        tween.PlayForward();
        // Of the 1 s the delay uses 0.9, and the 0.1 left over is a fifth of the duration. The
        // range allows for the length of the frame itself; counting the whole second would show 1.
        Clock.Advance(1);
        Frames();

        Assert.InRange(thing.Transform.LocalPosition.X, 0.1f, 0.4f);
    }

    [Fact]
    public void A_group_that_is_played_again_midway_tells_one_end()
    {
        var (tween, other) = (thing.Add<TweenPositionX>(), thing.Add<TweenPositionY>());
        (tween.duration, other.duration) = (0.3f, 0.2f);
        var ends = 0;
        var group = BrixGUITools.GetTweenGroupByIndex(thing, 0);
        group.TweenPlayEndAction = () => ends++;

        group.ResetAndPlayForward();
        Frames(3);
        // Now the other tween ends last, whereas in the first run it was the one of 0.3 s. The
        // group must listen to the new last one and forget the old, or it would tell two ends.
        other.duration = 0.4f;
        group.ResetAndPlayForward();
        Frames(20);

        Assert.Equal(1, ends);
    }

    [Fact]
    public void A_path_runs_smoothly_through_its_points()
    {
        Vector3[] loop = [new(0, 0, 0), new(1, 1, 0), new(2, 0, 0), new(1, -1, 0), new(0, 0, 0)];
        var spline = new CRSpline(loop);
        // Five points make four sections of equal share, so point i lies at i / 4.
        for (var i = 0; i < loop.Length; i++)
            Assert.True(Vector3.Distance(loop[i], spline.Interp(i / 4f)) < 1e-5f);
        // Through the seam it goes on in the same direction.
        var (away, back) = (spline.Interp(0.001f) - spline.Interp(0), spline.Interp(1) - spline.Interp(0.999f));
        // A product above 0.99 allows a bend of about 8 degrees between leaving the first point
        // and arriving at the last, which are the same place.
        Assert.True(Vector3.Dot(Vector3.Normalize(away), Vector3.Normalize(back)) > 0.99f);
    }

    [Fact]
    public void A_bar_that_gains_two_levels_fills_twice()
    {
        var slider = Add<Slider>(Root, "bar");
        var tween = TweenSlider.Begin(slider, 1, 0, 0, 2);
        var shown = new[] { 0.25f, 0.75f, 1 }.Select(share =>
        {
            tween.Sample(share, share == 1);
            return slider.Value;
        });
        // Two levels mean two whole fillings, so the shares stand for 0.5, 1.5 and 2. The bar
        // shows what is beyond the whole number and ends on its target 0, not full. Select is
        // lazy, so the sampling happens here, in order.
        Assert.Equal([0.5f, 0.5f, 0], shown);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    public void A_pressed_button_moves_and_comes_back_whatever_it_is_anchored_to(float anchor, float pivot)
    {
        var button = Add<Image>(Root, "button");
        (button.Rect.AnchorMin, button.Rect.AnchorMax, button.Rect.Pivot) = (new Vector2(anchor), new Vector2(anchor), new Vector2(pivot));
        button.Rect.AnchoredPosition = new Vector2(30, 40);
        var feedback = button.SceneObject.Add<UIButtonOffset>();
        Frames();

        feedback.OnPress(null!);
        Frames(10);
        // The press moves the button by (2, -2) from where it stands, with anchors and pivot at
        // either corner.
        Assert.Equal(new Vector2(32, 38), button.Rect.AnchoredPosition);
        feedback.OnRelease(null!);
        Frames(10);
        Assert.Equal(new Vector2(30, 40), button.Rect.AnchoredPosition);

        feedback.OnPress(null!);
        Frames(2);
        // Switching the object off in the middle of a press must put it back at once, without a
        // frame, and switching it on again must not resume the movement.
        button.SceneObject.SetActive(false);
        Assert.Equal(new Vector2(30, 40), button.Rect.AnchoredPosition);
        button.SceneObject.SetActive(true);
        Frames(10);
        Assert.Equal(new Vector2(30, 40), button.Rect.AnchoredPosition);
    }

    [Fact]
    public void A_button_comes_back_to_where_its_layout_and_its_opening_have_left_it()
    {
        var row = Add<Image>(Root, "row", width: 400);
        // The group places the button, so its resting place is known only after a layout has run
        // and cannot be taken when the components are added.
        row.SceneObject.Add<HorizontalLayoutGroup>();
        Add<Image>(row.Rect, "other");
        var button = Add<Image>(row.Rect, "button").SceneObject;
        var (offset, scale, opening) = (button.Add<UIButtonOffset>(), button.Add<UIButtonScale>(), button.Add<TweenScale>());
        (opening.style, opening.from, opening.duration) = (UITweener.Style.OnShow, Vector3.Zero, 0.3f);
        var place = Vector2.Zero;

        // The first tap comes while the button is still opening, the third while it is on its way back from the second.
        foreach (var rest in new[] { 12, 1, 12 })
        {
            Frames(3);
            offset.OnPress(null!);
            scale.OnPress(null!);
            Frames(2);
            offset.OnRelease(null!);
            scale.OnRelease(null!);
            Frames(rest);
            // The place is kept from the first round only, after a rest long enough for the button
            // to settle. The last round is measured against it.
            place = rest == 12 && place == Vector2.Zero ? button.Rect!.AnchoredPosition : place;
        }

        // Without this check a button that the layout never moved would pass as well.
        Assert.NotEqual(Vector2.Zero, place);
        Assert.Equal((place, Vector3.One), (button.Rect!.AnchoredPosition, button.Transform.LocalScale));
    }

    [Fact]
    public void A_pressed_button_tilts_the_short_way()
    {
        var tilt = thing.Add<UIButtonRotation>();
        tilt.pressed = new Vector3(0, 0, -5);
        foreach (var touch in (Action<PointerEvent>[])[tilt.OnPress, tilt.OnRelease])
        {
            touch(new PointerEvent(0));
            for (var frame = 0; frame < 10; frame++)
            {
                Frames();
                // Adding 180 before the remainder keeps the range in one piece: -5 and 355 both
                // become 175, and 0 becomes 180. The long way round would pass through angles
                // outside it.
                Assert.InRange((thing.Transform.LocalEuler.Z + 180) % 360, 174.9f, 180.1f);
            }
        }
    }

    [Fact]
    public void A_group_adds_to_the_delays_that_it_remembered_first()
    {
        var tween = thing.Add<TweenPositionX>();
        tween.delay = 1;
        var group = BrixGUITools.GetTweenGroupByIndex(thing, 0);
        for (var round = 0; round < 2; round++)
        {
            // In the second round the delay is already 1.5. Remembering that instead of the first
            // 1 would end at 2.
            group.CacheTweensDelayTime();
            group.ResetAndPlayForwardByDelay(0.5f);
        }

        Assert.Equal(1.5f, tween.delay);
    }

    [Fact]
    public void A_film_goes_on_with_fewer_pictures()
    {
        var film = Add<AnimatedImage>(Root, "film");
        (film.Sprites, film.FPS) = ([.. Enumerable.Range(0, 9).Select(static _ => new Sprite(Texture.White))], 25);
        Frames(6);

        // The film may already stand on a later picture than the new list has, so the index has to
        // come back into range.
        film.Sprites = [new Sprite(Texture.White)];
        Frames();

        Assert.Same(film.Sprites[0], film.Sprite);
    }

    [Fact]
    public void A_film_that_is_played_once_ends_on_its_last_picture_also_on_a_slow_machine()
    {
        var film = Add<AnimatedImage>(Root, "film");
        (film.Sprites, film.FPS, film.PlayNum) = ([.. Enumerable.Range(0, 4).Select(static _ => new Sprite(Texture.White))], 25, 1);
        // A picture lasts 0.04 s but a frame about 0.083 s, so pictures are skipped. The film must
        // still stop on the fourth and neither miss its end nor wrap round to the first.
        Time.TargetFrameRate = 12;
        Frames(10);

        Assert.Same(film.Sprites[3], film.Sprite);
    }

    [Fact]
    public void A_window_that_pops_up_does_not_change_where_its_things_are()
    {
        var window = Add<Image>(Root, "window", 30, 0);
        var coin = Add<Image>(window.Rect, "coin", 100, -20);
        window.Rect.LocalScale = new Vector3(0.5f);

        // The window's scale is left out: 30 + 100 is 130, while counting the half size would give
        // 80 and -10.
        Assert.Equal(new Vector2(130, -20), UiKitUtils.ToRelativelyPos(coin.Rect, Root.SceneObject.Rect!));
    }
}
