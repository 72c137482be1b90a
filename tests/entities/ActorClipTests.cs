using System.Numerics;
using BrixEngine;
using Stage;

namespace Tests.Entities;

[Collection("stage")]
public sealed class ActorClipTests : WorldFixture
{
    [Theory]
    [InlineData("hero", null, "run", "hero_run")]
    [InlineData("hero.template", "", "other_run", "hero_run")]
    [InlineData("hero", null, "a_b_c", "hero_c")]
    [InlineData("hero", null, "_", "hero_")]
    [InlineData("hero", "horse", "stand", "horse_stand")]
    public void A_clip_is_named_after_its_actor(string template, string? prefix, string asked, string clip) =>
        Assert.Equal(clip, new BrixActorEntity { Name = template, AnimationPrefix = prefix }.GetAniName(asked));

    [Fact]
    public void A_walking_actor_strikes_with_his_upper_body_alone()
    {
        var (striker, walker) = (Actor(), Actor(new Vector3(5, 0, 0)));
        striker.MoveTo(new Vector3(0, 0, 20));
        walker.MoveTo(new Vector3(5, 0, 20));
        Run(1);
        striker.AddBlendedAnime("Strike");
        Assert.True(striker.PlayBlend("Strike"));
        Run(0.25f);
        Assert.True(striker.CheckBlendAnim());
        Assert.InRange(Difference("Bip01 R UpperArm"), 60, 180);
        Assert.All(["Bip01 Pelvis", "Bip01 L Thigh", "Bip01 L Calf"], bone => Assert.InRange(Difference(bone), 0, 0.1f));

        Run(0.6f);
        Assert.False(striker.CheckBlendAnim());
        Assert.InRange(Difference("Bip01 R UpperArm"), 0, 0.1f);

        striker.ClearBlend("Strike");
        striker.PlayAnimation("Strike");
        Assert.Equal(["Strike"], Playing(striker));

        float Difference(string bone) => Rotations.Angle(striker.GetBindPoint(bone)!.LocalRotation, walker.GetBindPoint(bone)!.LocalRotation);
    }

    [Fact]
    public void A_clip_that_the_template_lacks_is_fetched_played_and_given_back_with_the_actor()
    {
        var actor = Actor();
        Store.Delay = () => 3;
        actor.PlayAnimation("Wave");
        actor.PlayAnimation("Wave");
        Run(0.05f);
        Assert.Equal(["Stand"], Playing(actor));
        Run(0.5f);
        Assert.Equal(["Wave"], Playing(actor));
        Assert.True(actor.GetBindPoint("hand-right")!.Position.Y > actor.GetBindPoint("Bip01 Head")!.Position.Y);
        Run(1.5f);
        Assert.Equal(["Stand"], Playing(actor));

        World.DelEntity(actor);
        Store.Delay = () => 0;
        Assert.Equal(0, Store.InUse);
        Assert.Null(Actor().Animation!["person_Wave"]);
    }

    [Fact]
    public void A_fetched_clip_is_not_played_when_another_is_awaited_and_goes_back_when_its_actor_is_gone()
    {
        var (fickle, gone) = (Actor(), Actor());
        Store.Delay = () => 3;
        fickle.CrossFade("Wave");
        fickle.CrossFade("Dance");
        gone.CrossFade("Wave");
        World.DelEntity(gone);
        Run(0.5f);
        Assert.Equal(["Stand"], Playing(fickle));
        Assert.Equal(1, Store.InUseOf("person_Wave.anim"));
        Assert.Equal(["Cannot find animation:person_Dance.anim"], Problems);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(60)]
    public void A_queued_clip_starts_within_a_frame_of_the_end_of_the_last(int rate)
    {
        Time.TargetFrameRate = rate;
        var actor = Actor();
        Run(0.2f);
        actor.PlayAnimation("Strike", backToStand: false);
        actor.PlayQueued("Run", backToStand: false);
        var start = Time.Now;
        while (!Playing(actor).Contains("Run"))
        {
            Assert.Equal(["Strike"], Playing(actor));
            Frame();
        }

        Assert.InRange(Time.Now - start, 0.7 - 1e-3, 0.7 + 1.0 / rate + 1e-3);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    public void A_clip_leads_into_the_walk_and_out_of_it(float fade)
    {
        var actor = Actor();
        (actor.SlowMoveAnimation, actor.BreakAnimation, actor.MoveBlendTime) = ("Strike", "Strike", fade);
        List<string> seen = [];
        actor.MoveTo(new Vector3(0, 0, 8));
        Run(4, () =>
        {
            if (Playing(actor) is [var only] && seen.LastOrDefault() != only)
                seen.Add(only);
        });
        Assert.Equal(["Strike", "Run", "Strike", "Stand"], seen.SkipWhile(clip => clip == "Stand"));
    }

    [Fact]
    public void Every_clip_puts_back_bones_that_others_have_turned()
    {
        var actor = Actor();
        var hat = actor.GetBindPoint("hat")!;
        var rest = (hat.LocalPosition, hat.LocalEuler);
        (hat.LocalPosition, hat.LocalEuler) = (Vector3.One, new Vector3(50));
        Frame();
        Near(rest.LocalPosition, hat.LocalPosition);
        Near(rest.LocalEuler, hat.LocalEuler, 0.01f);
    }

    [Fact]
    public void The_move_clip_keeps_pace_and_a_pause_holds_clip_and_walk()
    {
        var actor = Actor();
        actor.MoveTo(new Vector3(0, 0, 50));
        var run = actor.Animation!["person_Run"]!;
        Assert.Equal(0.5f, run.Speed);
        actor.MoveSpeed = 16;
        actor.MoveSpeed = 0;
        Assert.Equal((2, "移动速度不能为0！"), (run.Speed, Assert.Single(Problems)));

        Run(0.5f);
        actor.Pause();
        actor.Pause();
        var held = (run.Time, actor.Position);
        Run(0.5f);
        Assert.Equal(held, (run.Time, actor.Position));
        actor.Restart();
        Run(0.1f);
        Assert.True(run.Time != held.Time && actor.Position != held.Position);
    }

    [Fact]
    public void Riders_and_animated_parts_play_what_their_owner_plays()
    {
        var cart = new SceneObject("cart", active: false);
        cart.Add<ClipPlayer>().Add(new AnimationClip("cart_Strike", 1, []));
        ((SceneObject)Store.Source!(Person)!).Clone(cart).SetActive(true);
        cart.Transform.Child(0).Name = Person;
        cart.SetActive(true);
        Store.Add("cart", cart);

        var owner = (BrixActorEntity)World.AddActor("cart");
        owner.AutoPlaySubAnimation = true;
        owner.Load();
        var part = (Entity)owner.GetAttchByName(Person)!;
        var (rider, passenger) = (Actor(), Actor());
        rider.IsAttachActor = true;
        owner.AddAttach(rider, "self");
        owner.AddAttach(passenger, "self");
        owner.PlayAnimation("Strike", backToStand: false);
        Assert.Equal([["Strike"], ["Strike"], ["Stand"]], [Playing(part), Playing(rider), Playing(passenger)]);

        var looks = Looks();
        for (var round = 0; round < 2; round++)
        {
            owner.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = "sf/role-Glaze" });
            Assert.Equal(["sf/role-Glaze", "sf/role-Glaze", looks[2]], Looks());
            if (round == 0)
                owner.OriginalShader();
            else
                owner.StopShader("ice", destory: true);
            Assert.Equal(looks, Looks());
        }

        var figure = part.SceneObject!;
        World.DelEntity(owner);
        Assert.Equal((0, 0, false), (EntityCount, Store.InUse, figure.IsDestroyed));
        Assert.Equal(1, figure.Parent!.Transform.ChildCount);

        string[] Looks() => [.. new[] { part, rider, passenger }.Select(static actor => actor.SceneObject!.Get<Renderer>()!.SharedMaterial!.Shader.Name)];
    }

    [Fact]
    public void An_actor_with_an_animator_is_told_by_its_parameter()
    {
        Store.Add("mill", Template.Parse("""{ "Animator": true }""", "mill"));
        var actor = World.AddActor("mill");
        actor.Load();
        actor.PlayAnimation(AnimationType.Stand);
        Assert.Equal(-1, actor.SceneObject!.Get<Animator>()!.GetFloat("MoveTime"));
    }
}
