/*
 * Samples the less common tweens and checks what they write into rects, layout elements, sounds,
 * sprites, paths and clips. A test either calls Sample with a share of the way, which writes the
 * value at once, or runs Frames and lets the tween play by itself. The tests share one object of
 * 100 by 100, reached as rect or Thing, and add to it what they need. The "stage" collection keeps
 * them from running beside other tests of that collection, which matters because Time and Screen
 * are static.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

/// <summary>What the rarer kinds of tweens write.</summary>
[Collection("stage")]
public sealed class TweenKindTests : WidgetFixture
{
    private readonly RectTransform rect;

    public TweenKindTests() => rect = Add<LayoutElement>(Root, "thing", width: 100, height: 100).SceneObject.Rect!;

    private SceneObject Thing => rect.SceneObject;

    /// <summary>
    /// From 100 to 104 a share of 0.125 gives 100.5, which becomes 100, and 0.375 gives 101.5,
    /// which becomes 102.
    /// </summary>
    [Theory]
    [InlineData(0.125f, 100)]
    [InlineData(0.375f, 102)]
    [InlineData(1, 104)]
    public void Sizes_are_whole_numbers_and_halves_go_to_the_even_one(float progress, float size)
    {
        TweenHeight.Begin(rect, 1, 104).Sample(progress, false);
        Assert.Equal(new Vector2(100, size), rect.SizeDelta);
        // A duration of 0 writes the end value within Begin, so neither Sample nor a frame is
        // needed. The height must survive this.
        TweenWidth.Begin(rect, 0, 30);
        Assert.Equal(new Vector2(30, size), rect.SizeDelta);

        // These tweens get no start value here. The expected sizes come out only if they start
        // from the 100 that the element already has; from 0, a share of 0.125 would give 13.
        foreach (var tween in (IntTween[])[Thing.Add<TweenLayoutHeight>(), Thing.Add<TweenLayoutWidth>()])
        {
            tween.to = tween is TweenLayoutHeight ? 104 : 100;
            tween.Sample(progress, false);
        }
        Assert.Equal((100, size), (Thing.Get<LayoutElement>()!.PreferredWidth, Thing.Get<LayoutElement>()!.PreferredHeight));
    }

    [Fact]
    public void A_mask_opens_from_its_left_edge_and_is_whole_at_either_end()
    {
        var tween = TweenMask.Begin(Thing.Add<Slider>(), 0.2f, 0, 200, 0);
        tween.Sample(0.25f, false);
        // A quarter of 200 is 50, and the left edge stays at -100, so the middle of the rect has
        // to move to -75.
        Assert.Equal((-100, 50), (rect.AnchoredPosition.X - rect.SizeDelta.X / 2, rect.SizeDelta.X));

        tween.tweenFactor = 0.5f;
        tween.PlayReverse();
        Frames(10);
        // Played backwards the tween ends at its start value 0, yet the rect must then have its
        // whole width and its old place again.
        Assert.Equal((0, 200), (rect.AnchoredPosition.X, rect.SizeDelta.X));
    }

    [Fact]
    public void A_faded_sound_is_switched_off_until_it_is_faded_in()
    {
        var source = Thing.Add<AudioSource>();
        TweenVolume.Begin(Thing, 0.2f, 0);
        Frames(10);
        Assert.False(source.Enabled);

        // The source is disabled at this point, so fading in has to enable it as well as raise the
        // volume.
        TweenVolume.Begin(Thing, 0.2f, 0.5f);
        Frames(10);
        Assert.Equal((true, 0.5f), (source.Enabled, source.Volume));

        TweenVolume.Begin(Thing, 0, 0);
        Assert.Equal((false, 0), (source.Enabled, source.Volume));
    }

    [Fact]
    public void A_sprite_below_fades_in_its_own_colour_and_never_beyond_the_end()
    {
        var sprite = new SceneObject("sprite", Thing).Add<SpriteRenderer>();
        sprite.Color = new Color(1, 0.5f, 0);
        var tween = Thing.Add<TweenSpriteRendererAlpha>();
        (tween.to, tween.easeType) = (0.25f, EaseType.easeOutBack);

        // At 0.7 easeOutBack has already run past its end, so the alpha would miss 0.25 if it were
        // not held there.
        tween.Sample(0.7f, false);

        Assert.Equal(new Color(1, 0.5f, 0, 0.25f), sprite.Color);
    }

    [Fact]
    public void A_thing_flies_to_a_place_that_moves_and_belongs_to_it_in_the_end()
    {
        var (egg, basket) = (new SceneObject("egg").Transform, new SceneObject("basket").Transform);
        (basket.Position, basket.Euler) = (new Vector3(4, 0, 0), new Vector3(0, 90, 0));
        var tween = TweenTransform.Begin(egg.SceneObject, 0.5f, basket);
        tween.parentWhenFinished = true;
        tween.Sample(0.5f, false);
        Near(new Vector3(2, 0, 0), egg.Position);
        Near(new Vector3(0, 45, 0), egg.Euler, 0.01f);

        // The target moves after the tween has begun and been sampled. Arriving at the new place
        // shows that it is read again while the tween plays.
        basket.Position = new Vector3(0, 6, 0);
        Frames(40);
        Near(basket.Position, egg.Position);
        Assert.Same(basket, egg.Parent);
    }

    /// <summary>
    /// The slopes 1.8 and 1.6 are angles of about 61 and 58 degrees. They lie on either side of a
    /// border between two sides, so they guard where it runs.
    /// </summary>
    [Theory]
    [InlineData(-1, 1, -45, 0)]
    [InlineData(1, 1.8f, 0, 90)]
    [InlineData(1, 1.6f, 45, 180)]
    [InlineData(0, -1, 0, 270)]
    public void Who_follows_a_path_faces_one_of_four_sides(float x, float y, float pitch, float yaw)
    {
        var tween = new SceneObject("pig").Add<TweenPath>();
        (tween.movePath, tween.Orientation) = ([Vector3.Zero, new Vector3(x, y, 0)], true);
        tween.RestPath();

        tween.Sample(0.5f, false);

        // Comparing the forward directions avoids trouble with different angles that mean the same
        // rotation. A roll about that direction would go unnoticed.
        Near(Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(pitch, yaw, 0)), tween.Transform.Forward);
    }

    [Fact]
    public void A_toggled_tween_turns_round_and_a_delay_that_is_renewed_begins_again()
    {
        var tween = TweenPositionX.Begin(Thing, 1, 30);
        (tween.delay, tween.ignoreTimeScale, Time.TargetFrameRate) = (1, false, 10);
        Frames(8);
        // About 0.8 s of the delay of 1 s have passed. After the renewal another 0.8 s must still
        // show 0, while without it the tween would be under way.
        tween.SetDelayTimeAdd();
        Frames(8);
        Assert.Equal(0, tween.value);

        Frames(8);
        // Some 1.6 s after the renewal the tween has run for about 0.6 s, which is near 18 of 30.
        Assert.InRange(tween.value, 10, 25);
        tween.Toggle();
        // The 1.2 s are enough for the way back of 0.6 s, but not for waiting through the delay
        // once more.
        Frames(12);
        Assert.Equal((0, false), (tween.value, tween.Enabled));
    }

    [Fact]
    public void Tweens_are_gathered_by_their_numbers_and_stopped_together()
    {
        UITweener[] tweens = [Thing.Add<TweenPositionX>(), Thing.Add<TweenPositionY>(), Thing.Add<TweenRotation>()];
        tweens[1].tweenGroup = 7;

        // Tweens without a number of their own fall into group 0, which comes first; the one with
        // number 7 must go on.
        BrixGUITools.GetTweenGroup(Thing)[0].Stop();

        Assert.Equal([false, true, false], tweens.Select(static tween => tween.Enabled));
    }

    [Fact]
    public void A_curve_is_exported_as_the_numbers_that_make_it()
    {
        var tween = Thing.Add<TweenCurveExport>();
        tween.animationCurve = AnimationCurveUtil.FastSlow;

        tween.ExportCurve();

        Assert.Equal("float[] dataArray = new float[] { 0f, 0f, 2f, 2f, 1f, 1f, 0f, 0f};", Screen.Clipboard);
    }

    [Theory]
    [InlineData(nameof(Bell.Ring), null, "ring", null)]
    [InlineData(nameof(Bell.Strike), 3, "strike 3", null)]
    [InlineData(nameof(Bell.Strike), "three", "", "Received: System.String")]
    [InlineData(nameof(Bell.ToString), null, "", "must have a 'void' return type")]
    [InlineData("Crack", null, "", "Could not find method")]
    public void A_callback_by_name_is_called_or_the_log_says_why_not(string method, object? argument, string heard, string? problem)
    {
        var bell = Thing.Add<Bell>();
        var callback = new EventDelegate(bell, method);
        // The first call makes the callback look up its method, so that parameters is there to be
        // filled. What it leaves in Heard and Problems is cleared before the call that counts.
        callback.Execute();
        callback.parameters?[0].value = argument;
        bell.Heard = "";
        Problems.Clear();

        callback.Execute();

        Assert.Equal(heard, bell.Heard);
        // Without an expected problem the list has to be empty: RemoveAll then never runs the
        // predicate and returns 0, whereas any entry would make Contains throw on null.
        Assert.Equal(problem is null ? 0 : 1, Problems.RemoveAll(text => text.Contains(problem!)));
    }

    [Theory]
    [InlineData(0.1f, false)]
    [InlineData(0.9f, true)]
    public void A_clip_runs_faster_only_where_the_easing_is_steep(float progress, bool isFaster)
    {
        var player = Thing.Add<ClipPlayer>();
        player.Add(new AnimationClip("sail", 1));
        var tween = Thing.Add<TweenAniClipSpeed>();
        (tween.AniClipName, tween.from, tween.to, tween.easeType) = ("sail", 1, 1, EaseType.easeInQuad);

        // The steepness comes from the difference between two samples, so one alone would not do.
        // tweenFactor is set along with each of them.
        foreach (var step in (float[])[progress - 0.02f, progress])
            tween.Sample(tween.tweenFactor = step, false);

        // Between 0.88 and 0.9 the square rises with a slope of 1.78, giving a speed of 2.78.
        // Around 0.1 the slope is only 0.18 and the speed stays 1.
        Assert.Equal(isFaster ? 1 + 2 * (progress - 0.01f) : 1, player["sail"]!.Speed, 0.01f);
    }

    [Fact]
    public void A_bar_waits_for_its_delay_and_a_rise_starts_where_the_object_stands()
    {
        var bar = Build(Thing, "bar").Add<Slider>();
        rect.AnchoredPosition = new Vector2(7, 20);
        TweenPositionY.Begin(Thing, 1, 60).Sample(0.5f, false);
        // The start is the present 20, so half the way to 60 is 40, and x keeps its 7.
        Assert.Equal(new Vector2(7, 40), rect.AnchoredPosition);

        TweenProgressBarValue.Begin(Thing, 0.2f, 0.25f, 0.75f, startDelay: 0.5f);
        Frames(10);
        Assert.InRange(bar.Value, 0, 0.25f);
        Frames(30);
        Assert.Equal(0.75f, bar.Value);
    }

    /// <summary>
    /// Target for the callbacks by name: one method without a parameter, one with an int, and the
    /// inherited ToString as one that returns something.
    /// </summary>
    private sealed class Bell : Behaviour
    {
        public string Heard { get; set; } = "";

        public void Ring() => Heard = "ring";

        public void Strike(int times) => Heard = $"strike {times}";
    }
}
