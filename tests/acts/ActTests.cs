/*
 * Plays whole acts, from the game's files or written step by step, and checks when steps trigger,
 * what is reported and that nothing stays behind. Tests start an act, advance it by frames or
 * seconds, and then read the act, Events, Problems and the store. Everything turns the state of
 * the world, the hero and the camera into one line of text, which is compared before and after to
 * find leftovers. Content that is loaded once and kept would upset that count, so some tests play
 * an act through before they take it.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Acts;

/// <summary>The act's clock, its pool and its file.</summary>
[Collection("stage")]
public sealed class ActTests : ActFixture
{
    /// <summary>
    /// Between them these acts must hold a step of each concrete kind. The first test compares the
    /// kinds that triggered with those in the assembly, so a new kind needs a place in one of them
    /// and a higher count there.
    /// </summary>
    private static readonly string[] shows = ["pumpkin.act", "feeding.act", "fanfare.act", "storm.act"];

    public static TheoryData<string> Shows => [.. shows];

    /// <summary>
    /// At speed 2 and time scale 1 a frame moves the act's clock by 1/15 s, so a step at 0.5 s must
    /// trigger in the eighth frame, between 0.467 and 0.533.
    /// </summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(1)]
    [InlineData(2)]
    public void Every_kind_of_step_triggers_in_the_frame_in_which_its_time_comes(float speed)
    {
        var triggered = new HashSet<BrixActComponent>();
        foreach (var show in shows)
        {
            var act = Play(show, speed);
            var steps = act.ListComponent.ToArray();
            for (var clock = 0f; !act.LifeOver;)
            {
                var before = clock;
                clock += OneFrame * speed * Time.Scale;
                Frame();
                foreach (var step in steps.Where(step => step.hasTriggered && triggered.Add(step)))
                    Assert.InRange(step.TriggerTime, before - 0.001f, clock + 0.001f);
                // Bounds the loop: an act that runs past its LiftTime fails here instead of going
                // on for ever.
                Assert.True(act.LifeOver || clock < act.LiftTime + 0.001f);
            }
        }

        var kinds = typeof(BrixActComponent).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BrixActComponent)) && !type.IsAbstract).ToHashSet();
        Assert.Equal(28, kinds.Count);
        Assert.Equal(kinds, [.. triggered.Select(static step => step.GetType())]);
        Assert.All(triggered, static step => Assert.Equal(step.ActType, ActTypeNameAttribute.GetTypeFlag(step)));
        Assert.Empty(Problems);
    }

    /// <summary>
    /// The act is cut after 0 to 199 frames. With 4 frames, for example, the store answers with a
    /// delay of 1, the act is paused first because 4 is even, and then stopped.
    /// </summary>
    [Theory]
    [MemberData(nameof(Shows))]
    public void An_act_that_is_broken_off_at_any_frame_leaves_everything_as_it_was(string show)
    {
        // What is loaded once and kept, as the clip of her wave, is there before the count.
        Play(show);
        Run(8);
        var before = Everything();
        for (var frames = 0; frames < 200; frames++)
        {
            Store.Delay = () => frames % 3;
            var act = Play(show);
            for (var i = 0; i < frames && !act.LifeOver; i++)
                Frame();
            if (frames % 2 == 0)
                Hero.PauseAct();

            Hero.StopAct();
            // Sounds fade, blossoms fall and the camera glides home.
            Run(1.5f);
            Assert.Equal((frames, before), (frames, Everything()));
        }

        Assert.Empty(Problems);
    }

    /// <summary>
    /// Six playings overlap, three by the hero and three by the bystander, about 0.2 s apart. An
    /// act that took the changed values of the one before for the original ones would put those
    /// back, and the last comparison would fail.
    /// </summary>
    [Theory]
    [InlineData("DarkScene", "'LightFaceScale': 0.3, 'RoleLightAdjust': 0.4")]
    [InlineData("ChangeWeather", "'ChangeTime': 0.2, 'ChangeLightBrightness': 0.5")]
    [InlineData("ActorShake", "'GravityMode': true")]
    [InlineData("CameraControl", "'Radius': 9, 'Angle': 40, 'HeightOffset': 1, 'FocusTarget': true, 'RestoreToOriginal': true")]
    [InlineData("CameraControl", "'Radius': 9, 'HeightOffset': 1, 'SelfActive': true, 'RestoreToOriginal': true")]
    public void Acts_that_overlap_leave_everything_as_the_first_found_it(string kind, string keys)
    {
        Shader.Globals.Set(ShaderProperty.Number("light"), Vector4.UnitX);
        var bystander = Actor(new Vector3(5, 1, 0));
        var before = Everything();
        foreach (var _ in Enumerable.Range(0, 3))
        {
            var act = Perform(Step(kind, keys));
            Run(0.2f);
            bystander.PlayAct(act.ActName);
            Run(0.2f);
        }

        Run(4);
        Assert.Equal(before, Everything());
    }

    /// <summary>
    /// The second act starts about 3.2 s after the first, while the view is still gliding back. Had
    /// it noted that half-way value as the original, the view would end short of home. The
    /// tolerance allows for a glide that comes to rest a little past its goal.
    /// </summary>
    [Fact]
    public void An_act_that_begins_while_the_field_of_view_glides_home_gives_it_back_whole()
    {
        var before = Eye.Fov;
        for (var round = 0; round < 2; round++)
        {
            Perform(Step("CameraControl", "'Fov': 20, 'RestoreToOriginal': true"));
            Run(3.2f);
        }

        Run(10);
        Assert.Equal(before, Eye.Fov, 0.21f);
    }

    [Theory]
    [MemberData(nameof(Shows))]
    public void The_second_playing_has_the_steps_from_the_pool_and_goes_like_the_first(string show)
    {
        var (first, firstFilm) = Film();
        var (second, secondFilm) = Film();
        // The steps compare as objects, so the second playing must have the very same ones back
        // from the pool, in the same order.
        Assert.Equal(first, second);
        Assert.Equal(firstFilm, secondFilm);

        (BrixActComponent[], List<string>) Film()
        {
            (Hero.Rotation, Hen.Position) = (Quaternion.Identity, new Vector3(3, 1, 0));
            Run(12);
            Hero.Stop();
            Hero.PlayAnimation("Stand", backToStand: false);
            var (steps, film) = (Play(show).ListComponent.ToArray(), new List<string>());
            // Adding Vector3.Zero turns a rounded -0 into 0, which would otherwise print
            // differently. The eye's position counts to the nearest fiftieth.
            Run(7, () => film.Add($"{EntityCount} {Hero.Position:F2} {Hen.Position:F2} {Vector3.Round(Eye.Position * 50) + Vector3.Zero} {Hero.CurShaderName()}"));
            return (steps, film);
        }
    }

    [Fact]
    public void Who_plays_an_act_next_gets_nothing_of_the_last_player_and_is_not_stopped_by_him()
    {
        AddText("call.act", $$"""{ "ListComponent": [{{Step("Event", "'TriggerTime': 1, 'EventName': 'call'")}}] }""");
        var old = Play("call.act");
        (old.AudioVolumeMultiplier, old.DistanceTowardsCamera) = (0.1f, 5);
        Run(3.2f);
        // The act is over by now, yet its handle is still used: neither this target nor the Stop
        // below may reach the act that plays next.
        old.AddTarget(Hen);

        // PlayAct is called directly, since Play would set a target and a position and so hide
        // what was left over.
        var next = (BrixEntityAct)Hero.PlayAct("call.act");
        old.Stop();
        Run(1.1f);

        Assert.Equal((default, 1, 0, 0), (next.TargetPos, next.AudioVolumeMultiplier, next.DistanceTowardsCamera, next.TargetList.Count));
        Assert.Equal(["call ", "call "], Events);
    }

    /// <summary>
    /// The first frames load and trigger the steps at time zero. The measured 70 end near 2.4 s,
    /// before the event at 2.9, and the act must still be running, or zero bytes would prove
    /// nothing.
    /// </summary>
    [Fact]
    public void An_act_that_runs_allocates_nothing_between_its_triggers()
    {
        var act = Perform(
            Step("ActorEffect", "'EffectName': 'sparks', 'AttachToActor': false, 'KeepPosition': true"),
            Step("TurnToTarget", "'Continuous': true"),
            Step("ParaCurve", "'EffectName': 'sparks', 'FlyTime': 3"),
            Step("EffectToTarget", "'EffectName': 'sparks', 'SenderAttachNode': 'self', 'TargetAttachNode': 'body', 'Time': 3"),
            Step("LinkEffectToTarget", "'SenderAttachNode': 'self', 'TargetAttachNode': 'body'"),
            Step("ChangeWeather", "'ChangeTime': 3, 'ChangeLightBrightness': 0.5"),
            Step("CameraControl", "'Radius': 9, 'Fov': 20, 'MoveTime': 3, 'RevertTime': 1"),
            Step("MotionShadow", "'TimeLong': 3, 'TimeInterval': 3, 'ClearTime': 3"),
            Step("CameraCurve", "'CurveName': 'camera-swoop'"),
            Step("CameraShake", "'LifeTime': 3"),
            Step("ActorShake", "'LifeTime': 3"),
            Step("Event", "'TriggerTime': 2.9"));

        Frames(2);
        var before = Allocations.Begin();
        Frames(70);
        Assert.Equal((0, false), (GC.GetAllocatedBytesForCurrentThread() - before, act.LifeOver));
    }

    [Theory]
    [InlineData("""{ "ListComponent": [{ "$type": "BrixEngine.Impl""", "Parse ACT Error:bad.act")]
    [InlineData("""{ "ListComponent": [{ "$type": "BrixEngine.Implement.BrixActFly" }] }""", "BrixActFly")]
    [InlineData("""{ "ListComponent": [{ "$type": "System.Diagnostics.Process" }] }""", "System.Diagnostics.Process")]
    [InlineData("""{ "ListComponent": [{ "$type": "BrixEngine.Implement.BrixEntityAct" }] }""", "BrixEntityAct")]
    [InlineData("""{ "ListComponent": [{ "TriggerTime": 1 }] }""", "what kind")]
    [InlineData("""{ "ListComponent": [null] }""", "null")]
    [InlineData("""{ "LiftTime": 1e30 }""", "LiftTime")]
    [InlineData("""{ "ActSpeed": 0 }""", "never end")]
    [InlineData("TurnDegree|'Degree': 1e38", "Degree")]
    [InlineData("SceneEffect|'Offset': 'NaN|0|0'", "Offset")]
    [InlineData("SceneEffect|'Offset': [0, 1, 0]", "Offset cannot be [0, 1, 0]")]
    [InlineData("Event|'EventParam': { 'a': 1 }", "EventParam cannot be")]
    [InlineData("""{ "LiftTime": { "a": 1 } }""", "LiftTime cannot be")]
    [InlineData("""{ "ListComponent": { "a": 1 } }""", "ListComponent cannot be")]
    [InlineData("MotionShadow|'TimeInterval': 0", "TimeInterval")]
    [InlineData("EffectToPos|'FlyBySpeed': true", "never arrive")]
    [InlineData("CameraShake|'Spring': 90000", "never comes to rest")]
    [InlineData("ActorChangeShader|'ReplaceColorParam': '_Color,1|2|3'", "four numbers")]
    [InlineData("ActorChangeShader|'ShaderName': 'Lava'", "Lava")]
    [InlineData("ActorEffect|'EffectName': 'unicorn'", "unicorn")]
    [InlineData("CameraCurve|'CurveName': 'loop'", "loop.asset")]
    [InlineData("EffectToPos|'EffectName': 'sparks', 'SenderAttachNode': 'tail'", "tail")]
    [InlineData("ActorAttachment|'EffectName': 'sparks', 'BindPoint': 'tail'", "tail")]
    public void A_bad_act_is_named_with_its_reason_and_ends_while_others_go_on(string text, string reason)
    {
        var good = Perform(Step("Event", "'TriggerTime': 1, 'EventName': 'good'"));
        // The text is either a whole file or a kind and its keys, parted by the first bar. The
        // split stops at two parts, so SceneEffect|'Offset': 'NaN|0|0' keeps the later bars in its
        // keys.
        AddText("bad.act", text.Split('|', 2) is [var kind, var keys] && !text.StartsWith('{') ? $$"""{ "ListComponent": [{{Step(kind, keys)}}] }""" : text);
        var bad = Play("bad.act");
        Run(3.2f);
        Assert.Contains(Problems, line => line.Contains("bad.act") && line.Contains(reason));
        Assert.Equal(["good "], Events);
        Assert.True(good.LifeOver && bad.LifeOver && Rig.Enabled);
        Assert.Equal(2, EntityCount);
    }

    /// <summary>
    /// A failed load must not be remembered: the same name is asked for again once the file exists.
    /// The keys are in lower case this time, so reading must not depend on case.
    /// </summary>
    [Fact]
    public void An_act_whose_file_was_missing_is_read_again()
    {
        Play("late.act");
        Run(3.2f);
        Assert.Equal(["late.act not find"], Problems);
        AddText("late.act", $$"""{ "listcomponent": [{{Step("Event", "'eventname': 'here'")}}] }""");
        Play("late.act");
        Frame();
        Assert.Equal(["here "], Events);
    }

    [Fact]
    public void An_act_that_is_stopped_while_its_file_comes_never_plays()
    {
        Store.Delay = static () => 3;
        Play("pumpkin.act").Stop();
        Run(1);
        Assert.Equal(2, EntityCount);
    }

    /// <summary>
    /// The recorder was added first, so it hears 'stop' before the listener stops the act, which
    /// keeps the sparks of the next step from being made. The stop also brings the last event ahead
    /// of its time at 2 s, and the StopAct that the listener calls from within that event must not
    /// bring it again.
    /// </summary>
    [Fact]
    public void A_listener_may_stop_the_act_and_a_last_event_comes_once()
    {
        EngineDelegate.OnActEvent += (_, _, _) => Hero.StopAct();
        Perform(Step("Event", "'EventName': 'stop'"), Step("ActorEffect", "'EffectName': 'sparks'"), Step("Event", "'TriggerTime': 2, 'EventName': 'last', 'DestoryRun': true"));
        Run(3);
        Assert.Equal(["stop ", "last "], Events);
        Assert.Empty(Made(Sparks));
    }

    /// <summary>
    /// Preloading calls back with the name and raises no event of the act. Each round ends with the
    /// texture released, so the second has to load it anew, again with a delay.
    /// </summary>
    [Fact]
    public void A_preloaded_act_has_done_nothing_and_shows_its_textures_every_time()
    {
        BrixRoot.PreLoadActAsset("storm.act", Events.Add);
        Assert.Equal(["storm.act"], Events);
        Store.Delay = static () => 2;
        for (var round = 0; round < 2; round++)
        {
            Play("storm.act");
            Run(3);
            Assert.Equal("act-streaks.png", Hero.Renderers![0].SharedMaterial!.GetTexture("_IceTex")!.Name);
            Run(3);
            Assert.Equal(0, Store.InUseOf("act-streaks.png"));
        }
    }

    [Fact]
    public void Filters_pauses_and_a_late_actor_hold_steps_back()
    {
        AddText(
            "calls.act",
            $$"""{ "ListComponent": [{{Step("Event", "'EventName': 'now'")}}, {{Step("Event", "'EventName': 'tool', 'EditorOnly': true")}}, {{Step("SceneEffect", "'TriggerTime': 1, 'EffectName': 'sparks', 'MaxTime': 0.2")}}] }""");
        // The flags name the kinds to leave out, so this playing gives neither its event nor its
        // sparks.
        Hero.PlayAct("calls.act", ActType.Event | ActType.SceneEffect, immediatelyRun: true);
        Assert.Empty(Events);
        Hero.PlayAct("calls.act", immediatelyRun: true);
        Assert.Equal(["now "], Events);
        Hero.PauseAct();
        Run(2);
        Hero.RestartAct();
        // The clock stood still in the pause: 1.1 s bring the step due at 1 s, and its sparks,
        // with a MaxTime of 0.2, are still there.
        Run(1.1f);
        Assert.Single(Made(Sparks));

        // The delay holds while the actor is made and is gone before the act is asked for, so it
        // is the actor that comes late and not the file.
        Store.Delay = static () => 5;
        var latecomer = Actor();
        Store.Delay = static () => 0;
        latecomer.PlayAct("calls.act", immediatelyRun: true);
        Until(() => latecomer.IsLoaded);
        Assert.Single(Events);
        Frame();
        Assert.Equal(2, Events.Count);
    }

    [Theory]
    [InlineData("pumpkin.act")]
    [InlineData("feeding.act")]
    [InlineData("fanfare.act")]
    [InlineData("storm.act")]
    public void A_show_that_is_paused_again_and_again_ends_as_one_that_is_not(string show)
    {
        Play(show);
        Run(12);
        var undisturbed = Everything();

        var act = Play(show);
        for (var pauses = 0; !act.LifeOver; pauses++)
        {
            // Guards against a pause that keeps the act from ever ending: 100 pauses allow some 20
            // s of playing.
            Assert.InRange(pauses, 0, 100);
            Hero.PauseAct();
            var left = Hero.GetActLifeTime(show);
            Run(0.2f);
            Assert.Equal(left, Hero.GetActLifeTime(show));
            Hero.RestartAct();
            Run(0.2f);
        }
        Run(12);

        Assert.Equal(undisturbed, Everything());
    }

    [Fact]
    public void An_act_is_stopped_by_its_name_and_the_others_go_on()
    {
        var (feeding, fanfare) = (Play("feeding.act"), Play("fanfare.act"));
        Frame();

        Hero.StopAct("feeding.act");

        Assert.Equal((true, false), (feeding.LifeOver, fanfare.LifeOver));
    }

    /// <summary>
    /// Level 0 counts as high. The finery sits under an inactive parent, so it must be found there
    /// too, and ActiveSelf reads its own flag regardless of the parent.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void The_finery_of_an_effect_is_left_out_below_high_quality(bool isHigh, bool shows)
    {
        var effect = new SceneObject("effect");
        var (finery, glow) = (new SceneObject("G", new SceneObject("hidden", effect, active: false)), new SceneObject("glow", effect));
        BrixGame.SetUpUtils.LogicSceneEffectQuality(isHigh ? 0 : 1);

        BrixActActorEffect.EffectQuality(effect);

        Assert.Equal((shows, true), (finery.ActiveSelf, glow.ActiveSelf));
    }

    [Fact]
    public void An_act_knows_the_bundles_of_what_it_shows()
    {
        HashSet<string> bundles = [];

        Perform(Step("SceneEffect", "'TriggerTime': 1, 'EffectName': 'sparks'"), Step("Event", "'EventName': 'now'")).GetRes(bundles);

        Assert.Equal(["all"], bundles);
    }

    private string Everything()
    {
        var looks = Hero.SceneObject!.GetAllInChildren<Renderer>(includeInactive: true).Select(static renderer => $"{renderer.Enabled} {renderer.SharedMaterial!.Shader.Name}");
        Shader.Globals.TryGet(ShaderProperty.Number("light"), out Vector4 light);
        // The camera's angle goes in as its cosine, so whole turns do not count, and positions are
        // rounded, so the tiny rest of a glide does not either. Whatever else a new kind of step
        // changes must be added here, or these comparisons will not notice that it stays behind.
        return $"{EntityCount} entities, {World.EffectCount} effects, {Store.InUse} assets, {SceneObject.FindAll<Transform>().Count} objects, "
            + $"components {Hero.GetComponents<BrixTimedMover>().Length} {Hen.GetComponents<BrixTimedMover>().Length} {Hero.SceneObject.Components.Count} {((BrixCamera)Eye).GetComponentCount()}, "
            + $"height {Hero.Position.Y:F3}, speed {Hero.AnimationSpeed}, time {Time.Scale}, light {light.X} {Eye.GetLightFaceEffect()!.lightFaceScale} {Eye.RoleLightAdjust} {Eye.HideScene}, "
            + $"camera {Rig.Enabled} {Rig.CurCameraBehaviourType} {Eye.Radius:F2} {Eye.Y:F2} {MathF.Cos(Eye.Angle):F3} {Eye.Offset} {Rig.YOffset} {Eye.LookAtTarget == Hero}, {string.Join(' ', looks)}";
    }
}
