/*
 * Checks the movers that work by elapsed time: glides, smooth turns, shakes, following and effect
 * flights. ActorAt sets the frame rate and lets some frames pass before it makes the actor, and
 * Run then steps whole frames until the wanted time is reached. The expected places follow from
 * speed and duration alone, so they must hold at 15, 30 and 60 frames per second alike.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Entities;

[Collection("stage")]
public sealed class TimedMoverTests : WorldFixture
{
    private static readonly Vector3 goal = new(0, 0, 10);

    public static TheoryData<int> Rates => [15, 30, 60];

    [Theory]
    [MemberData(nameof(Rates))]
    public void A_glide_is_half_way_at_half_time_and_ends_upright_on_its_goal(int rate)
    {
        var actor = ActorAt(rate);
        // The start is pitched and rolled, so the final check for a level +X direction shows that
        // only the yaw of 90 degrees is left.
        actor.Rotation = Rotations.FromEuler(30, 90, 10);
        actor.MoveStraightByTime(goal, 2);
        Run(1);
        // The glide's first frame brings no progress, hence one frame more. At 5 units a second
        // and 15 frames, a frame is worth 0.33 units, far beyond the tolerance.
        Frame();
        Near(goal / 2, actor.Position, 0.01f);
        Run(1.3f);
        Assert.Equal((goal, null), (actor.Position, actor.GetComponent<BrixEntityMoveToDirect>()));
        Near(Vector3.UnitX, actor.Orientation);
    }

    [Fact]
    public void A_stop_ends_all_glides_where_they_are_and_one_without_a_duration_is_at_its_end()
    {
        var actor = ActorAt(30);
        actor.MoveStraightByTime(goal, 2);
        // Two glides with opposite goals run at once; if the stop missed one of them, the actor
        // would drift on.
        actor.MoveStraightByTime(-goal, 2);
        Run(0.5f);
        var place = actor.Position;
        actor.StopMove();
        Run(1);
        Assert.Equal(place, actor.Position);

        // A duration of zero must lead straight to the goal within one frame.
        actor.MoveStraightByTime(goal, 0);
        Frame();
        Assert.Equal(goal, actor.Position);
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void A_smooth_turn_takes_its_share_of_the_time_for_half_a_circle_also_while_game_time_stands(int rate)
    {
        var actor = ActorAt(rate);
        (actor.RotateSmooth, Time.Scale) = (true, 0);
        var target = Rotations.FromEuler(0, 90, 0);
        // The 1.6 seconds are for 180 degrees, so these 90 take 0.8 and 0.4 seconds bring 45.
        // RealRotation holds the target from the start, while Rotation lags behind.
        actor.StartSmoothRotation(target, 1.6f);
        Run(0.4f);
        Assert.Equal(45, Rotations.ToEuler(actor.Rotation).Y, 0.1f);
        Assert.Equal(target, actor.RealRotation);
        Run(0.5f);
        Assert.False(actor.IsRotateSmoothing);
        Near(Vector3.UnitX, actor.Orientation);
    }

    [Theory]
    [InlineData(15, false)]
    [InlineData(30, false)]
    [InlineData(60, false)]
    [InlineData(15, true)]
    [InlineData(60, true)]
    public void A_shake_lifts_the_entity_and_puts_it_back(int rate, bool hops)
    {
        var actor = ActorAt(rate);
        var shake = actor.AddComponent<BrixEntityShake>();
        (shake.GravityMode, shake.InitialSpeed, shake.Gravity) = (hops, 4, 16);
        shake.StartShake();
        List<float> heights = [];
        Run(2.5f, () => heights.Add(actor.Position.Y));

        // A hop peaks at speed² / (2 · gravity) = 16 / 32 = 0.5. The lower bound leaves room for
        // frames that miss the exact top.
        Assert.InRange(heights.Max(), hops ? 0.49f : 0.01f, hops ? 0.5f : 0.1f);
        Assert.True(!hops || heights.Min() == 0);
        Assert.Equal((Vector3.Zero, null), (actor.Position, actor.GetComponent<BrixEntityShake>()));
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void A_follower_sticks_to_his_target_for_his_time(int rate)
    {
        var (actor, cart) = (ActorAt(rate), new SceneObject("cart").Transform);
        // The cart's first jump, after 0.8 seconds, falls within the follower's one second and is
        // copied. The second comes after 1.2 and must be ignored.
        actor.AddComponent(new BrixEntityFollowTransform { Target = cart, MaxTime = 1 });
        Run(0.8f);
        (cart.Position, cart.Forward) = (goal, Vector3.UnitX);
        Run(0.4f);
        cart.Position = -goal;
        Run(0.2f);
        Assert.Equal(goal, actor.Position);
        Near(Vector3.UnitX, actor.Orientation);
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void An_effect_flies_along_its_arcs_rests_at_the_end_and_leaves_the_scene(int rate)
    {
        var flight = new BrixEntityEffectMove { EffectName = Sparks, EndPos = goal, MaxTime = 4, DestructionDelay = 1, HeightRatio = 0.5f, HorizontalRatio = 0.2f };
        var actor = ActorAt(rate);
        actor.AddComponent(flight);
        flight.StartMove(speed: 2);
        // The actor holds index 0, so the effect that StartMove has just added is at 1.
        var effect = World.Container.GetEntityByIndex(1)!;
        Run(1);
        Frame();
        // Speed 2 turns 4 seconds into 2, so this is half way: z is 5, and the ratios of the
        // distance 10 add 0.5 · 10 = 5 upwards and 0.2 · 10 = 2 sideways.
        Near(new Vector3(2, 5, 5), effect.Position, 0.01f);

        actor.Pause();
        Run(1);
        Near(new Vector3(2, 5, 5), effect.Position, 0.01f);
        actor.Restart();
        // About 2.5 seconds of flight time lie after the arrival at 2 but within the rest of 1
        // second; the next 0.8 go past its end.
        Run(1.5f);
        Near(goal, effect.Position);
        Run(0.8f);
        Assert.Equal((1, 0), (EntityCount, World.EffectCount));
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_flight_arrives_at_every_speed(float speed)
    {
        var flight = new BrixEntityEffectMove { EffectName = Sparks, EndPos = goal, MaxTime = 1, DestructionDelay = 0.2f };
        Actor().AddComponent(flight);
        flight.StartMove(speed);
        var effect = World.Container.GetEntityByIndex(1)!;

        // The flight lasts 1 / speed, and the check 0.1 seconds later falls inside the 0.2 seconds
        // of rest.
        Run(1 / speed + 0.1f);

        Assert.Equal((goal, false), (effect.Position, effect.IsDestroyed));
    }

    private BrixActorEntity ActorAt(int rate)
    {
        Time.TargetFrameRate = rate;
        Run(0.4f);
        return Actor();
    }
}
