/*
 * Plays steps, written as short texts by Step, on the hero and the hen and checks the world while
 * they run and after they end. Perform starts an act made of them; where speed, LiftTime or
 * quality matters, AddText stores a whole act that Play starts by name. Time passes through Frame,
 * Frames or Run, with the checks placed around TriggerTime, MaxTime and the like. Many tests look
 * at what is left behind: clips, shaders, light and camera have to be as they were, even if
 * something else has taken them over meanwhile.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Acts;

/// <summary>What each kind of step does.</summary>
[Collection("stage")]
public sealed class StepTests : ActFixture
{
    [Theory]
    [InlineData("SceneEffect", "'Offset': '0|0|1'", 1, 0.5f, 0)]
    [InlineData("SceneEffect", "'Offset': '0|0|1', 'OffsetFollow': false, 'IsTargetPosition': true", 0, 0.5f, 5)]
    [InlineData("ActivePosSceneEffect", "'Offset': '0|0|1'", 1, 0.5f, 0)]
    [InlineData("ActorEffect", "'AttachToActor': false, 'Offset': '0|2|0', 'LocalOffset': '0|0|1'", 1, 3, 0)]
    [InlineData("ActorEffect", "'IsTargetActor': true, 'BindPoint': 'body'", 3, 1.3f, 0)]
    [InlineData("ActorAttachment", "'AttachToActor': false, 'IsTargetActor': true, 'Offset': '0|0|2'", 3, 1, 2)]
    public void Things_are_put_where_the_step_says(string kind, string keys, float x, float y, float z)
    {
        AddFloor(new Vector3(0, 0.5f, 0), 20);
        // Facing X separates offsets that turn with the hero from those that do not: 0|0|1 lands
        // at x = 1 when turned. With OffsetFollow false it is added unturned to the target
        // position (0, 1, 4), hence z = 5. The scene effects take their height, 0.5, from the
        // floor.
        Hero.Orientation = Vector3.UnitX;
        Perform(Step(kind, $"'EffectName': 'sparks', {keys}"));
        Near(new Vector3(x, y, z), Made(Sparks).Single().Position);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_held_thing_and_a_hit_are_turned_however_late_they_come(int delay)
    {
        Store.Delay = () => delay;
        (Hero.Orientation, Hen.Orientation) = (Vector3.UnitX, -Vector3.UnitZ);
        // 90 degrees from X lead to -Z for the crate. The hit effect does not take the hen's own
        // orientation, -Z, but points against the hero's, along -X. Both must hold when the
        // objects come after a delay.
        Perform(Step("ActorAttachment", "'EffectName': 'crate', 'Degree': 90"), Step("ActorEffect", "'EffectName': 'sparks', 'IsTargetActor': true, 'IsHitEffect': true"));
        Run(0.3f);
        Near(-Vector3.UnitZ, Made(Crate).Single().Orientation);
        Near(-Vector3.UnitX, Made(Sparks).Single().Orientation);
    }

    [Fact]
    public void Low_quality_takes_the_lighter_effect_where_there_is_one_and_sizes_go_back()
    {
        AddText(
            "low.act",
            $$"""{ "ForceLowQuality": true, "ListComponent": [{{Step("SceneEffect", "'EffectName': 'act-burst'")}}, {{Step("ActorEffect", "'EffectName': 'sparks', 'Scale': 2")}}] }""");
        // The second round may get the same objects from the pool: a size that had stayed doubled
        // would read 0.8 instead of 0.4. The sparks have no lighter version and keep their name.
        for (var round = 0; round < 2; round++)
        {
            Play("low.act");
            Frame();
            Assert.Single(Made("act-burst_low"));
            Assert.Equal(0.4f, Made(Sparks).Single().SceneObject!.Get<ParticleSystem>()!.StartSize);
            Run(3.1f);
        }
    }

    [Fact]
    public void Nothing_follows_a_target_into_its_pool_or_to_the_next_who_comes_out_of_it()
    {
        Perform(
            Step("LinkEffectToTarget", "'SenderAttachNode': 'self', 'TargetAttachNode': 'body'"),
            Step("ActorEffect", "'EffectName': 'sparks', 'AttachToActor': false, 'KeepPosition': true, 'IsTargetActor': true, 'BindPoint': 'body'"),
            Step("CameraControl", "'FocusTarget': true, 'RestoreToOriginal': true"));
        Run(1);
        var before = Followers();

        World.DelEntity(Hen);
        Run(0.2f);
        Assert.Equal(before, Followers());
        // The new hen may come out of the pool with the same scene object, so a follower that
        // still held its transform would jump towards x = -30.
        var next = World.AddActor("hen");
        next.Position = new Vector3(-30, 1, 0);
        next.Load();
        Run(0.2f);
        Assert.Equal(before, Followers());

        Run(2);
        Assert.Equal(Hero.Transform, Rig.LookAt);

        (Vector3 Beam, Vector3 Effect, Vector3 Eye) Followers() =>
            (Hero.SceneObject!.Get<LinkEffect>()!.matrix.Translation, Made(Sparks).Single().Position, Vector3.Round(Eye.Position));
    }

    [Fact]
    public void A_throw_falls_along_its_parabola()
    {
        var top = Hero.Position + Vector3.UnitY * Hero.Bound.Size.Y;
        Perform(Step("ParaCurve", $"'EffectName': 'sparks', 'Pos': '4|{top.Y - 2}|0'"));
        Frames(14);
        // Halfway, x has covered 2 of 4 units, but the fall grows with the square of time: 0.25 *
        // 2 = 0.5.
        Near(top + new Vector3(2, -0.5f, 0), Made(Sparks).Single().Position);
        Frames(16);
        Assert.Empty(Made(Sparks));
    }

    [Theory]
    [InlineData("EffectToTarget", "'SenderAttachNode': 'self',", 1)]
    [InlineData("EffectRandomDirToTarget", "", 2)]
    public void An_unloaded_target_ends_one_kind_of_flights_and_is_skipped_by_the_other(string kind, string keys, int flights)
    {
        var act = Perform(Step(kind, $"{keys} 'TriggerTime': 0.1, 'Time': 1, 'EffectName': 'sparks', 'TargetAttachNode': 'self'"));
        // The act already has a target; the unloaded crate comes second and a loaded one third.
        // EffectToTarget stops at the unloaded one after a single flight, and
        // EffectRandomDirToTarget goes on to the third.
        act.AddTarget(World.AddEntity(Crate));
        act.AddTarget(Loaded(Crate));
        Run(0.2f);
        Assert.Equal(flights, Made(Sparks).Length);
    }

    [Fact]
    public void A_flight_by_speed_takes_the_time_of_its_way()
    {
        Perform(Step("EffectToPos", "'EffectName': 'sparks', 'SenderAttachNode': 'self', 'FlyBySpeed': true, 'Speed': 8, 'KeepHeight': true"));
        // The 4 units from the hero to the target position take 0.5 seconds at speed 8.
        Assert.Equal(0.5f, Hero.GetComponent<BrixEntityEffectMove>()!.MaxTime);
    }

    [Fact]
    public void The_target_is_faced_carried_and_set_down()
    {
        Perform(
            Step("AttachTarget", "'TriggerTime': 0.2, 'AttachNode': 'perch', 'MaxTime': 0.5"),
            Step("MoveTargetToPos", "'TriggerTime': 1, 'MoveTime': 0.5"),
            Step("TurnToTarget"));
        Near(Vector3.UnitX, Hero.Orientation);
        // At 0.5 the hen is being held, from 0.2 to 0.7; at 1.8 the move from 1 to 1.5 is over.
        Run(0.5f);
        Near(Hero.GetBindPoint("perch")!.Position, Hen.Position, 0.02f);
        Run(1.3f);
        Near(new Vector3(0, 1, 4), Hen.Position);
    }

    [Fact]
    public void Clips_follow_each_other_at_the_acts_speed_and_she_stands_again()
    {
        AddText("two.act", $$"""{ "ListComponent": [{{Step("Animation", "'Animation1': 'Strike', 'Animation2': 'Wave', 'CrossfadeTime': 0")}}] }""");
        // Only a clip that is at hand can be queued.
        Hero.CrossFade("Wave");
        Play("two.act", speed: 2);
        Run(0.2f);
        Assert.Equal(["Strike"], Playing(Hero));
        Run(0.4f);
        Assert.Contains("Wave", Playing(Hero));
        Run(1.2f);
        Assert.Equal(["Stand"], Playing(Hero));
        Assert.Equal(1, Hero.AnimationSpeed);
    }

    [Theory]
    [InlineData(2, "'Animation1': 'Strike'")]
    [InlineData(1, "'Animation1': 'Stand', 'IsAnimationBlend': true")]
    public void After_an_act_she_stands_as_before_it(float speed, string keys)
    {
        var stand = Hero.Animation!["person_Stand"]!;
        var before = (stand.Speed, stand.Weight, stand.Wrap, stand.Layer);
        Hero.AddBlendedAnime("Run");
        Hero.PlayAnimation("Run");
        AddText("clip.act", $$"""{ "LiftTime": 1, "ListComponent": [{{Step("Animation", keys)}}] }""");

        Play("clip.act", speed);
        Run(0.2f);
        // Shows that the act did change the clip; without this the equality at the end would prove
        // nothing.
        Assert.NotEqual(before, (stand.Speed, stand.Weight, stand.Wrap, stand.Layer));
        Run(1);

        Assert.Equal(before, (stand.Speed, stand.Weight, stand.Wrap, stand.Layer));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(0.5f)]
    public void An_act_that_ends_leaves_the_next_one_its_speed(float speed)
    {
        AddText("strike.act", $$"""{ "LiftTime": 1, "ListComponent": [{{Step("Animation", "'Animation1': 'Strike'")}}] }""");
        Play("strike.act", speed: 2);
        // The first act is replaced before its second is up, and its ending must not put the speed
        // back to 1 under the next one, even if both have the same speed.
        Run(0.3f);
        Play("strike.act", speed);
        Run(0.3f);
        Assert.Equal((speed, speed), (Hero.AnimationSpeed, Hero.Animation!["person_Strike"]!.Speed));
        Run(2);
        Assert.Equal((1, 1), (Hero.AnimationSpeed, Hero.Animation!["person_Strike"]!.Speed));
    }

    [Theory]
    [InlineData("play", 0)]
    [InlineData("queue", 0)]
    [InlineData("blend", 2)]
    public void An_act_that_ends_leaves_alone_the_clip_that_it_has_blended_and_that_others_have_started_anew(string how, int layer)
    {
        Hero.AddBlendedAnime("Run");
        Hero.PlayAnimation("Run");
        AddText("blow.act", $$"""{ "LiftTime": 1, "ListComponent": [{{Step("Animation", "'Animation1': 'Strike', 'IsAnimationBlend': true, 'BlendWeight': 1")}}] }""");
        Play("blow.act");
        // At 0.85 Strike has played out but its act lasts until 1, so whoever starts the clip now
        // is not the act that is about to end.
        Run(0.85f);
        Assert.Equal(["Run"], Playing(Hero));

        if (how == "play")
            Hero.PlayAnimation("Strike");
        else if (how == "queue")
            Hero.PlayQueued("Strike", QueueMode.PlayNow);
        else
            Play("blow.act");
        // This passes the end of the first act. Its cleaning up must leave the new Strike playing,
        // on layer 2 if another act blends it and on 0 otherwise.
        Run(0.4f);

        Assert.Contains("Strike", Playing(Hero));
        Assert.Equal(layer, Hero.Animation!["person_Strike"]!.Layer);
        Run(1);
        Assert.Equal((0, false), (Hero.Animation!["person_Strike"]!.Layer, Playing(Hero).Contains("Strike")));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("'DontDestroyTime': 4", true)]
    [InlineData("'StopOnDestroy': false", true)]
    public void A_sound_is_cut_with_its_act_unless_it_may_play_out(string keys, bool playsOn)
    {
        var act = Perform(Step("Sound", $"'SoundName': 'a.wav', 'VolFix': 0.5, 'PitchFix': 1.5, {keys}"), Step("Sound", "'SoundName': 'b.wav', 'PlayProbability': 0"));
        var source = Hero.SceneObject!.GetAll<AudioSource>().Single();
        Assert.Equal((0.5f * EngineDelegateCore.MaxSoundVolume, 1.5f), (source.Volume, source.Pitch));
        act.Stop();
        Assert.Equal(playsOn, (bool)source);
    }

    [Fact]
    public void A_look_does_not_go_over_another_nor_take_it_away()
    {
        Hero.ReplaceShader(new MaterialEffectInfo { name = "glaze", shaderName = "sf/role-Glaze" });
        Perform(Step("ActorChangeShader")).Stop();
        Assert.Equal("sf/role-Glaze", Hero.CurShaderName());

        Hero.OriginalShader();
        // Names and colours come in pairs, with channels from 0 to 255: 51 / 255 = 0.2. The last
        // name has no colour and is ignored.
        Perform(Step("ActorChangeShader", "'ReplaceColorParam': '_IceColor,255|0|51|255,odd'"));
        Assert.Equal(new Color(1, 0, 0.2f), Hero.Renderers![0].SharedMaterial!.GetColor("_IceColor"));
    }

    [Fact]
    public void What_is_let_go_and_belongs_to_others_by_then_is_left_to_them()
    {
        var (hung, given) = (Loaded(Crate), Hero.AddAttach(Sparks, "hand-right"));
        hung.Parent = Hero.GetBindPoint("hand-right");
        given.Load();
        var act = Perform(Step("DetachBinding", "'AttachNode': 'hand-right'"));
        World.DelEntity(hung);
        // The deleted crate's object may be reused for this one, so stopping the act must not tie
        // it to the hand again. The sparks are given to the hen in the meantime and stay with her.
        var next = Loaded(Crate);
        given.Parent = Hen.Transform;

        act.Stop();

        Assert.Equal((null, Hen.Transform), (next.Parent, given.Parent));
    }

    [Fact]
    public void What_is_let_go_stays_behind_and_comes_back_unless_it_has_ended()
    {
        var (kept, lost) = (Hero.AddAttach(Crate, "hand-right"), Hero.AddAttach(Sparks, "hand-right"));
        kept.Load();
        lost.Load();
        var pooled = lost.SceneObject!;
        // 'rat' matches inside "crate", so part of a name is enough to hide an attachment.
        var act = Perform(Step("DetachBinding", "'AttachNode': 'hand-right'"), Step("AttachVisible", "'AttachName': 'rat'"));
        var place = kept.Position;
        Hero.Position += Vector3.UnitX;
        Assert.Equal((place, false), (kept.Position, kept.Visible));
        World.DelEntity(lost);
        act.Stop();
        Assert.Equal((Hero.GetBindPoint("hand-right"), Vector3.Zero), (kept.Parent, kept.LocalPosition));
        Assert.NotEqual(kept.Parent, pooled.Transform.Parent);
    }

    [Fact]
    public void After_images_keep_the_pose_of_their_moment_and_fade()
    {
        Hero.CrossFade("Strike", 0);
        Run(0.2f);
        var hand = Hero.GetBindPoint("hand-right")!.Position;
        Perform(Step("MotionShadow", "'TimeLong': 0.25, 'TimeInterval': 0.1, 'ClearTime': 0.6"));
        var image = SceneObject.Find("yingzi")!.Get<MeshRenderer>()!;
        Run(0.3f);
        Assert.Equal(2, SceneObject.FindAll<MeshRenderer>().Count(static other => other.Name == "yingzi"));
        // The image still has a vertex near the old place of the hand and none within 0.15 of its
        // present one, so its pose does not follow the living model.
        Assert.InRange(NearestTo(hand), 0, 0.07f);
        Assert.InRange(NearestTo(Hero.GetBindPoint("hand-right")!.Position), 0.15f, 2);
        Assert.InRange(image.Mesh!.Colors[0].R, 80, 130);
        Run(0.6f);
        Assert.Null(SceneObject.Find("yingzi"));

        float NearestTo(Vector3 point) => image.Mesh!.Vertices.Min(vertex => Vector3.Distance(image.Transform.ToWorldPoint(vertex), point));
    }

    [Fact]
    public void A_beam_reaches_from_end_to_end_and_is_drawn_once_its_material_is_there()
    {
        var act = Perform(Step("LinkEffectToTarget", "'TriggerTime': 0.1, 'SenderAttachNode': 'self', 'TargetAttachNode': 'self', 'Width': 0.5"));
        // Set after the act's start, so that what the step loads from 0.1 on comes late.
        Store.Delay = static () => 5;
        Run(2.4f);
        var beam = Hero.SceneObject!.Get<LinkEffect>()!;
        // The beam's mesh runs from -1 to 1 along Y, so the matrix must carry these two points to
        // the hero and the hen; the length of X after it is the width.
        Near(Hero.Position, Vector3.Transform(-Vector3.UnitY, beam.matrix));
        Near(Hen.Position, Vector3.Transform(Vector3.UnitY, beam.matrix));
        Assert.Equal(0.5f, Vector3.TransformNormal(Vector3.UnitX, beam.matrix).Length(), 0.001f);
        Assert.Equal(beam.m_fOffsetY + 1, beam.material!.GetTextureOffset("_MainTex").Y, 0.001f);
        Assert.Equal(1, Beams());
        act.Stop();
        Frame();
        Assert.Equal(0, Beams());

        static int Beams()
        {
            var queue = new DrawQueue();
            Rendering.Gather(queue, Eye.Camera);
            return Enumerable.Range(0, queue.Count).Count(place => queue[place].Mesh.Name == "beam");
        }
    }

    [Fact]
    public void Weather_darkness_and_hiding_end_with_what_they_found()
    {
        var light = ShaderProperty.Number("light");
        Shader.Globals.Set(light, new Vector4(0.8f, 0, 0, 0));
        Perform(
            Step("ChangeWeather", "'ChangeTime': 2, 'MaxTime': 1.5, 'ChangeLightBrightness': 0.4"),
            Step("DarkScene", "'MaxTime': 1.2, 'LightFaceScale': 0.3"),
            Step("HideScene", "'MaxTime': 1.4"));
        Frames(29);
        // The light goes from 0.8 to 0.4 in 2 seconds, so about one second in it stands at 0.6. A
        // second later each limit, 1.5, 1.2 and 1.4, has passed.
        Assert.Equal((0.6f, 0.3f, false), Scene());
        Run(1);
        Assert.Equal((0.8f, 1, true), Scene());
        Run(2);
        // Darkness ends before hiding, 1.2 against 1.4, which fixes the order of the closing
        // events; the extra run shows that they come once.
        Assert.Equal(["BrixActDarkScene 1", "BrixActHideScene 1", "BrixActDarkScene 0", "BrixActHideScene 0"], Events);

        (float, float, bool) Scene() =>
            (Shader.Globals.TryGet(light, out Vector4 value) ? MathF.Round(value.X, 3) : -1, Eye.GetLightFaceEffect()!.lightFaceScale, Eye.Camera.Sees(LayerDef.SceneObj));
    }

    /// <summary>
    /// In the first case darkness ends at 1, after the water began at 0.5; in the second the water
    /// begins at 0.1 and darkness lasts from 0.7 to 1.7. Neither may restore a value that the other
    /// had dimmed.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f)]
    [InlineData(0.7f, 0.1f)]
    public void Water_and_darkness_that_overlap_leave_the_light_as_it_was(float darkFrom, float waterFrom)
    {
        // Invariant formatting keeps 0.7 from being written with a comma under another culture.
        Perform(Step("DarkScene", FormattableString.Invariant($"'TriggerTime': {darkFrom}, 'MaxTime': 1, 'LightFaceScale': 0.3")));
        Run(waterFrom);
        var water = Eye.Camera.SceneObject.Add<BrixGame.WaterTransitionEffect>();
        Run(3);
        Assert.Equal(1, Eye.GetLightFaceEffect()!.lightFaceScale);

        water.FadeNow = true;
        Run(2);
        Assert.Equal(1, Eye.GetLightFaceEffect()!.lightFaceScale);
    }

    [Fact]
    public void The_camera_is_given_back_once_and_slow_motion_ends()
    {
        Perform(Step("CameraControl", "'Radius': 8, 'RevertTime': 0.2, 'SlowStart': 0.55, 'SlowEnd': 0.6, 'RestoreToOriginal': true, 'RestoreTime': 0.2"));
        Run(0.6f);
        Assert.Equal((8, 0.2f), (Eye.Radius, Time.Scale));
        Run(1);
        Assert.Equal((5, 1), (Eye.Radius, Time.Scale));
        // Changed after the camera was given back: a second restoring would set it to 5 again.
        Eye.Radius = 7;
        Run(3);
        Assert.Equal(7, Eye.Radius);
    }

    [Fact]
    public void An_act_that_begins_while_the_camera_returns_from_another_gives_it_back_whole()
    {
        Play("fanfare.act");
        Run(3.2f);
        // ESmooth shows that the return is under way. The second act starts from this halfway
        // state and still has to end at the values from before the first. The cosine makes angles
        // a whole turn apart equal.
        Assert.Equal(ECameraBehaviourType.ESmooth, Rig.CurCameraBehaviourType);
        Hero.StopAct();
        Play("fanfare.act");
        Run(8);
        Near(new Vector3(5, 5, 1), new Vector3(Eye.Radius, Eye.Y, MathF.Cos(Eye.Angle)), 0.002f);
    }

    [Theory]
    [InlineData(90, 60)]
    [InlineData(270, 300)]
    public void A_relative_angle_keeps_the_camera_on_its_side_of_the_actor(float yaw, float angle)
    {
        // The angle could be laid on either side of the actor's yaw, and the side nearer to the
        // camera's own angle, 0, is taken: 90 - 30 = 60 and not 120, 270 + 30 = 300 and not 240.
        Hero.Rotation = Rotations.FromEuler(0, yaw, 0);
        Perform(Step("CameraControl", "'Angle': 30, 'AngleIsRelative': true, 'InstantChange': true"));
        Assert.Equal(float.DegreesToRadians(angle), Eye.Angle, 0.001f);
    }

    [Fact]
    public void Looking_at_the_middle_moves_nobody()
    {
        var act = Perform(Step("CameraControl", "'FocusMiddle': true"));
        Assert.Equal((new Vector3(1.5f, 1, 0), new Vector3(0, 1, 0)), (Rig.LookAt!.Position, Hero.Position));
        // The middle is a helper object of its own, halfway between x = 0 and 3, so no actor has
        // to be moved; it is gone once the act stops.
        var helper = Rig.LookAt;
        act.Stop();
        Assert.Equal((Hero.Transform, false), (Rig.LookAt, (bool)helper));
    }

    [Fact]
    public void The_camera_returns_to_the_hero_if_whom_it_watched_had_ended_before_the_act()
    {
        Eye.LookAt(Hen);
        World.DelEntity(Hen);
        Run(0.1f);
        AddText("look.act", $$"""{ "LiftTime": 1, "ListComponent": [{{Step("CameraControl", "'FocusSelf': true, 'RestoreToOriginal': true")}}] }""");
        var other = Actor(new Vector3(5, 1, 0));
        other.PlayAct("look.act");
        Run(0.5f);
        Assert.Equal(other.Transform, Rig.LookAt);
        Run(1);
        // The hen cannot be returned to, so the camera goes to the hero, not to the actor who
        // played the act.
        Assert.Equal(Hero.Transform, Rig.LookAt);
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(2)]
    public void A_following_camera_does_not_sink_with_every_act(float seconds)
    {
        Rig.CurCameraBehaviourType = Rig.defaultCameraBehaviourType = ECameraBehaviourType.EFollow;
        Run(1);
        var before = Eye.Position;
        // The radius comes back between 0.2 and 0.5. A stop at 0.2 cuts into that, one at 2 comes
        // after it; both must end at the same place, or repeated acts would shift the camera
        // further.
        var act = Perform(Step("CameraControl", "'Radius': 9, 'RevertTime': 0.2, 'RestoreToOriginal': true, 'RestoreTime': 0.3"));
        Run(seconds);
        act.Stop();
        Run(1);
        Near(before, Eye.Position, 0.01f);
    }

    [Fact]
    public void Without_a_rig_or_a_light_face_their_steps_do_nothing()
    {
        StageObject.Destroy(Rig);
        StageObject.Destroy(Eye.GetLightFaceEffect());
        Perform(Step("CameraControl", "'Radius': 8, 'RevertTime': 1, 'SlowEnd': 1, 'FocusMiddle': true"), Step("DarkScene"), Step("CameraShake"));
        Run(0.2f);
        Assert.Equal((1, 0, 0), (Time.Scale, Events.Count, Problems.Count));
    }

    [Fact]
    public void A_sound_ends_at_its_time_limit_only_after_its_step_was_switched_on_again()
    {
        var act = Perform(Step("Sound", "'SoundName': 'a.wav', 'SoundLoop': true, 'MaxTime': 0.3"));
        var step = act.GetComponent<BrixActSound>().Single();
        Run(0.5f);
        Assert.False(step.LifeOver);

        // Enabling starts the count towards MaxTime: 0.2 seconds later it is below 0.3, at 0.4
        // past it. The 0.5 seconds before this had no effect.
        act.EnableAct<BrixActSound>(true);
        Run(0.2f);
        Assert.False(step.LifeOver);
        Run(0.2f);
        Assert.True(step.LifeOver);
    }

    [Fact]
    public void Steps_have_names_for_tools_that_compare_by_their_text()
    {
        var name = Attribute.GetCustomAttribute(typeof(BrixActSound), typeof(DisplayNameAttribute))!;

        // A lookup in a set needs equal hash codes as well as Equals, so both have to go by the
        // text.
        Assert.Contains(name, new HashSet<Attribute> { new DisplayNameAttribute("Sound") });
        Assert.Equal((false, true), (name.IsDefaultAttribute(), new DisplayNameAttribute().IsDefaultAttribute()));
    }
}
