/*
 * Checks how actors walk on the hillside that the constructor enters, a slope of one in four with
 * a wall from x = 4 to 16 at z = 10 to 11. Actors made with findsWays use the path data, and the
 * others go without it. The tests give a move, run frames and compare the place with OnHill, the
 * point of the slope at x and z. Arrive counts the arrivals that were told, which shows callbacks
 * that are missing, repeated or too early. The later tests combine walking and carrying with
 * shakes, and check collisions, bridges and allocations.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Builder.Levels;
using Stage;

namespace Tests.Entities;

[Collection("stage")]
public sealed class WalkingTests : WorldFixture
{
    /// <summary>
    /// Raised by Arrive. xUnit makes a new instance for each test case, so the count starts at
    /// zero.
    /// </summary>
    private int arrivals;

    public WalkingTests() => EnterHillside();

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void An_actor_walks_up_the_slope_around_the_wall_and_ends_on_his_goal_at_any_frame_rate(int rate)
    {
        Time.TargetFrameRate = rate;
        var actor = Actor(OnHill(8, 2), findsWays: true);
        actor.RotateUpVector = true;
        // The goal is given at height 0, but he must end on the slope at 1 + 18 / 4 = 5.5: the
        // height comes from the ground.
        var path = actor.MoveTo(new Vector3(8, 0, 18), Arrive);
        // From x = 8 the wall's left end at 4 is nearer than the right one at 16, so the path must
        // have a corner there.
        Assert.Contains(path, corner => corner.X < 4.1f);
        Run(7, () =>
        {
            Assert.Equal(Hill(actor.Position.Z), actor.Position.Y, 0.001f);
            Assert.False(actor.Position is { X: > 4.01f and < 16, Z: > 10.01f and < 10.99f }, "in the wall");
            // He counts as moving up to the frame that tells the arrival, and no longer from that
            // frame on.
            Assert.Equal(actor.IsMoving, arrivals == 0);
        });

        Near(OnHill(8, 18), actor.Position);
        // The ground rises 1 for every 4 along z, so its normal points along (0, 4, -1).
        Near(new Vector3(0, 4, -1).Unit(), actor.Transform!.Up);
        Assert.Equal(1, arrivals);
        Assert.Equal(["Stand"], Playing(actor));
    }

    [Fact]
    public void A_tap_walks_him_to_the_ground_under_it()
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        var tap = World.Camera.Camera.WorldToScreen(OnHill(12, 6));
        actor.MoveTo(tap.X, tap.Y, Arrive);
        Run(3);
        Near(OnHill(12, 6), actor.Position, 0.01f);
        // Both x and z grow by 4, so he faces the diagonal, and the climb does not tilt his
        // direction.
        Near(new Vector3(1, 0, 1).Unit(), actor.Orientation, 0.01f);
    }

    [Theory]
    [InlineData(15, 40, 1)]
    [InlineData(30, 40, 1)]
    [InlineData(60, 40, 1)]
    [InlineData(30, -40, -1)]
    public void Steered_against_a_wall_he_slides_along_it_and_goes_on_behind_its_end(int rate, float degree, int side)
    {
        Time.TargetFrameRate = rate;
        var actor = Actor(OnHill(10, 8), findsWays: true);
        // Used only in the case that goes left: after two seconds the stick turns from -40 to -55
        // degrees, which makes him choose the other side.
        var turnsAt = Time.Now + 2;
        Run(9, () =>
        {
            // A held stick keeps the side that was chosen last, at first the right one: the other takes a turn of the stick.
            actor.MoveDir(side < 0 && Time.Now > turnsAt ? degree - 15 : degree);
            // His way along the wall is looked for from 0.3 behind him, so he may cut its corner by that much.
            Assert.False(actor.Position is { X: > 4.3f and < 15.7f, Z: > 10.01f and < 10.99f }, "in the wall");
        });

        // Multiplying by side turns both cases into one test: more than 6 from x = 10 means beyond
        // 16 on the right or below 4 on the left.
        Assert.True(actor.Position.Z > 11 && (actor.Position.X - 10) * side > 6, $"he is at {actor.Position}");
        Assert.False(actor.IsPathfinding);
    }

    [Fact]
    public void Without_path_finding_the_stick_walks_him_on_and_ignores_small_turns()
    {
        var actor = Actor(OnHill(2, 2));
        actor.MoveDir(90);
        // Nine degrees are too little to count as a turn. If they did, he would drift 4 · 0.2 ·
        // sin 9° = 0.13 along z, well over the tolerance.
        actor.MoveDir(99);
        Run(0.2f);
        Assert.Equal(2, actor.Position.Z, 0.001f);
        Run(2, () => actor.MoveDir(90));
        // At speed 4 for 2.2 seconds he gets at most to 2 + 8.8 = 10.8.
        Assert.InRange(actor.Position.X, 8, 11);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_near_enough_already_is_told_so_in_the_next_frame_and_stands(bool isUnderWay)
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        if (isUnderWay)
            actor.MoveTo(OnHill(2, 2), () => Assert.Fail("this move was replaced"));
        Run(0.5f);

        var place = actor.Position;
        // The goal is within 6 from either start: about 2 away when he stood, and about 3 after
        // half a second on his way to x = 2.
        actor.MoveClose(OnHill(8, 4), Arrive, dis: 6);
        // The arrival must not be told from inside the call. It comes with the next frame, exactly
        // once, and without a step.
        Assert.Equal(0, arrivals);
        Frame();
        Assert.Equal((1, false), (arrivals, actor.IsMoving));
        Run(1);
        Assert.Equal((1, place), (arrivals, actor.Position));
        Assert.Equal(["Stand"], Playing(actor));
        Assert.Empty(Problems);
    }

    [Fact]
    public void An_arrival_that_was_due_is_not_told_to_the_next_move()
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        // An empty path makes an arrival due at once, but the next call replaces this move before
        // a frame has told it.
        actor.MoveTo(new List<Vector3>(), Arrive);
        actor.MoveClose(OnHill(8, 8), Arrive, dis: 2);
        // About 4.2 of the 6.2 units up the slope have to be walked, which takes about one second.
        // An arrival in the first half second would be the old one.
        Run(0.5f);
        Assert.Equal(0, arrivals);
        Run(1);
        Assert.Equal(1, arrivals);
        Assert.Equal(2, Vector3.Distance(actor.Position, OnHill(8, 8)), 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_hears_of_a_stop_can_send_him_on(bool isCalledOff)
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        actor.OnUserStopMove = () =>
        {
            // The handler removes itself first, because the end of the new move would call it
            // again and send him off once more.
            actor.OnUserStopMove = null;
            // An arrival anywhere but at the new goal adds 100, so a callback told too early
            // cannot pass for the right one.
            actor.MoveTo(OnHill(8, 8), () => arrivals += actor.Position.Z > 7.9f ? 1 : 100);
        };
        actor.MoveTo(OnHill(7, 2));
        // Without the call he reaches the goal one unit away by himself, and that end must be
        // reported to the handler too.
        if (isCalledOff)
            actor.StopMove();

        Run(3);

        Assert.Equal(1, arrivals);
    }

    [Fact]
    public void Put_before_a_wall_and_steered_against_it_he_does_not_return_to_his_last_goal()
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        actor.MoveTo(OnHill(7, 2));
        Run(1);
        actor.Position = OnHill(10, 10);

        // In 0.2 seconds he could cover 0.8 units towards the old goal, which is more than the
        // tolerance of 0.5.
        Run(0.2f, () => actor.MoveDir(0));

        Near(OnHill(10, 10), actor.Position, 0.5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Stopped_by_who_hears_that_he_sets_out_he_stands(bool isUnderWay)
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        if (isUnderWay)
            actor.MoveTo(OnHill(8, 8));

        Run(0.5f);
        var place = actor.Position;
        // The handler stops him while MoveTo is still at work. The rest of that call must not
        // start the walk after all, nor tell an arrival.
        actor.OnUserMoveTo = (_, _) => actor.StopMove();
        actor.MoveTo(OnHill(2, 2), Arrive);
        Run(0.5f);
        Assert.Equal((place, 0, false), (actor.Position, arrivals, actor.IsMoving));
        Assert.Equal(["Stand"], Playing(actor));
    }

    [Fact]
    public void Left_in_a_hedge_he_walks_out_of_it()
    {
        // Replaces the path data with a grid in which column 13 is marked differently from the
        // rest. He starts inside that strip and must still find a way out to x = 6.
        World.GetComponent<DetourMgr>()!.LoadAStar([new(4, 0, TileGrid.Write(40, 40, 0.75f, static (x, _) => (x == 13, 1)))]);
        var actor = Actor(OnHill(10, 8), findsWays: true);
        actor.MoveTo(OnHill(6, 8), Arrive);
        Run(2);
        Near(OnHill(6, 8), actor.Position, 0.01f);
        Assert.Equal(1, arrivals);
    }

    [Fact]
    public void Shaken_on_his_way_uphill_he_stands_on_the_ground_afterwards()
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        actor.MoveTo(OnHill(8, 6));
        Run(0.5f);
        actor.AddComponent<BrixEntityShake>().StartShake();
        Run(0.6f);
        // The second shake begins higher up the slope than the first. Were he put back at a height
        // remembered from either start, he would end below the ground, which is 2.5 high at the
        // goal.
        actor.AddComponent<BrixEntityShake>().StartShake();
        Run(2);
        Near(OnHill(8, 6), actor.Position);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Shaken_while_he_is_carried_or_hovers_he_is_not_dropped_to_the_ground(bool hops)
    {
        // The rider's height belongs to the cart and the ghost's to his glide. Both are above the
        // slope, so an end that looked for the ground would pull them down.
        var cart = new SceneObject("cart").Transform;
        var (rider, ghost) = (Actor(new Vector3(0, 2, 0)), Actor(new Vector3(4, 6, 2)));
        rider.Parent = cart;
        ghost.MoveStraightByTime(new Vector3(4, 6, 6), 1);
        foreach (var actor in (BrixActorEntity[])[rider, ghost])
        {
            // Two shakes run on each actor at the same time, and their lifts must cancel out
            // completely at the end.
            for (var i = 0; i < 2; i++)
            {
                var shake = actor.AddComponent<BrixEntityShake>();
                (shake.GravityMode, shake.InitialSpeed, shake.Gravity) = (hops, 4, 4);
                shake.StartShake();
            }
        }

        Run(2, () => cart.Position = OnHill(8, cart.Position.Z + 0.1f));

        Near(cart.Position + 2 * Vector3.UnitY, rider.Position);
        Near(new Vector3(4, 6, 6), ghost.Position);
    }

    [Fact]
    public void Shaken_again_and_again_a_passenger_keeps_his_seat_however_the_cart_turns()
    {
        var (cart, seat) = (new SceneObject("cart").Transform, new Vector3(0.1f, 1.3f, 0.2f));
        cart.Position = new Vector3(312.3f, 17.1f, 455.9f);
        var rider = Actor(seat);
        // Setting the parent keeps the numbers of the local position, so the place he was made at
        // becomes his seat in the cart.
        rider.Parent = cart;
        for (var i = 0; i < 10; i++)
        {
            rider.AddComponent<BrixEntityShake>().StartShake();
            // The pause may be shorter than a shake, and the cart turns in every frame, far from
            // the origin. Going through world coordinates would add a rounding error each time.
            Run(0.3f, () => cart.Euler += new Vector3(1, 3, 2));
        }

        Run(2);

        // Compared without a tolerance, so that even the smallest drift over ten shakes fails.
        Assert.Equal(seat, rider.LocalPosition);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_put_elsewhere_while_he_is_shaken_ends_there(bool hops)
    {
        var (cart, shelf) = (new SceneObject("cart").Transform, OnHill(6, 8) + 5 * Vector3.UnitY);
        cart.Position = shelf;
        var (glider, lost, passenger, late) = (Actor(OnHill(2, 2)), Actor(OnHill(4, 2)), Actor(OnHill(6, 2)), Actor());
        // He starts as a passenger and is taken off the cart during the shake, the reverse of what
        // happens to the passenger.
        late.Parent = cart;
        foreach (var actor in (BrixActorEntity[])[glider, lost, passenger, late])
        {
            var shake = actor.AddComponent<BrixEntityShake>();
            (shake.GravityMode, shake.InitialSpeed, shake.Gravity) = (hops, 4, 8);
            shake.StartShake();
        }

        glider.MoveStraightByTime(OnHill(2, 6), 0.5f);
        // A hop with these values lasts 2 · 4 / 8 = 1 second, so the others are moved while a
        // hopping actor is in the air.
        Run(0.4f);
        lost.Position = OnHill(4, 8);
        (passenger.Parent, passenger.LocalPosition) = (cart, Vector3.Zero);
        (late.Parent, late.Position) = (null, OnHill(8, 8));
        Run(1);

        Near(OnHill(2, 6), glider.Position);
        Near(OnHill(4, 8), lost.Position);
        Near(shelf, passenger.Position);
        Near(OnHill(8, 8), late.Position);
    }

    [Fact]
    public void Shaken_on_his_way_under_a_bridge_he_stays_below_it_and_on_his_way_over_it_above()
    {
        var bridge = OnHill(8, 6) + 4 * Vector3.UnitY;
        // The floor is 3 wide with its top 4 above the slope, so one goal lies on the ground
        // beneath it and the other on top. Each actor must come down on his own level.
        AddFloor(bridge, 3);
        var (below, above) = (Actor(OnHill(8, 2)), Actor(bridge + new Vector3(1, 0, -1)));
        below.MoveTo(OnHill(8, 6));
        above.MoveTo(bridge + new Vector3(1, 0, 1));
        foreach (var actor in (BrixActorEntity[])[below, above])
        {
            var shake = actor.AddComponent<BrixEntityShake>();
            (shake.GravityMode, shake.InitialSpeed, shake.Gravity, shake.ExistTime) = (true, 3, 5, 1.1f);
            shake.StartShake();
        }

        Run(2);

        Near(OnHill(8, 6), below.Position);
        Near(bridge + new Vector3(1, 0, 1), above.Position);
    }

    [Fact]
    public void Where_there_is_no_way_he_stops_and_nobody_is_told_of_an_arrival()
    {
        var actor = Actor(OnHill(8, 2), findsWays: true);
        actor.MoveTo(OnHill(2, 2));
        Run(0.5f);
        // The goal is far outside the 20 by 20 units of path data. He must also give up the walk
        // he was on.
        actor.MoveTo(new Vector3(500, 0, 500), Arrive);
        Run(1);
        Assert.Equal((0, false), (arrivals, actor.IsMoving));
        Assert.Equal(["Stand"], Playing(actor));
    }

    /// <summary>
    /// The ring stops him 0.6 before the other's x = 6. The rectangle is 2 wide, so its near side
    /// is at 5 and he stops 0.3 before it. With radius 0, or when ignored, he walks on to his goal
    /// at 10.
    /// </summary>
    [Theory]
    [InlineData(CollisionTypes.Ring, 0.3f, false, 5.4f)]
    [InlineData(CollisionTypes.Ring, 0.3f, false, 5.4f, 0)]
    [InlineData(CollisionTypes.Rectangle, 0.3f, false, 4.7f)]
    [InlineData(CollisionTypes.Ring, 0, false, 10)]
    [InlineData(CollisionTypes.Ring, 0.3f, true, 10)]
    public void He_stops_at_an_actor_in_his_way(CollisionTypes shape, float radius, bool isIgnored, float stop, float aside = 0.1f)
    {
        var (actor, other) = (Actor(OnHill(2, 2)), Actor(OnHill(6, 2 + aside)));
        (other.CollisionType, other.CollisionRadius, other.IgnorePathFindingCollision) = (shape, radius, isIgnored);
        other.CollisionWidth = other.CollisionDepth = 2;
        IEntity? met = null;
        actor.OnCollision = entity => met = entity;
        actor.MoveTo(OnHill(10, 2), Arrive);
        Run(3);
        Assert.InRange(actor.Position.X, stop - 0.01f, stop + 0.15f);
        // A stop at 10 stands for the goal itself: one arrival and nobody met. Otherwise the other
        // actor is reported and no arrival is told.
        Assert.Equal(stop == 10 ? (1, null) : (0, other), (arrivals, met));

        // Touching the other must not hold him fast: he can still walk away.
        actor.MoveTo(OnHill(1, 2));
        Run(3);
        Near(OnHill(1, 2), actor.Position);
    }

    [Fact]
    public void Under_a_bridge_he_stays_on_his_own_ground()
    {
        // The floor covers x from 5 to 7 at 3.5 above his path, so he passes beneath it and must
        // not be lifted onto it.
        AddFloor(new Vector3(6, Hill(2) + 3.5f, 2), 2);
        var actor = Actor(OnHill(2, 2));
        actor.MoveStraight(OnHill(10, 2), speed: 8, keeFace: true, keepAni: true);
        Run(1.2f, () => Assert.Equal(Hill(2), actor.Position.Y, 0.001f));
        Near(OnHill(10, 2), actor.Position);
        // He moves along x but still looks along z, because he was told to keep his facing.
        Near(Vector3.UnitZ, actor.Orientation);
    }

    [Fact]
    public void Walking_to_and_fro_allocates_nothing()
    {
        var actor = Actor(OnHill(2, 2));
        actor.RotateSmooth = true;
        // The list and the callback are made once and used again for each walk, so the test adds
        // no allocations of its own.
        List<Vector3> way = [OnHill(2, 2), OnHill(4, 3)];
        Action? turn = null;
        turn = () =>
        {
            way.Reverse();
            actor.MoveTo(way, turn);
        };
        turn();
        // Lets first-time allocations happen before the measuring starts.
        Run(3);

        var before = Allocations.Begin();
        // Updates the scene directly instead of through Frame, so the fixture's other work per
        // frame is not counted.
        for (var i = 0; i < 100; i++)
            World.Update();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void A_straight_move_by_time_ends_at_its_goal_when_the_time_is_over()
    {
        EnterHillside();
        var actor = Actor(OnHill(2, 2), findsWays: true);

        // The time sets the pace here: 12 units in 0.5 seconds are 24 a second, against his
        // walking speed of 4. After 0.4 seconds he must still be on his way.
        actor.GetComponent<BrixEngine.Implement.BrixEntityMoveTo>()!.MoveStraightByTime(OnHill(14, 2), 0.5f, keepFace: false, keepAni: false);
        Run(0.4f);
        Assert.InRange(actor.Position.X, 2.1f, 13);
        Run(0.3f);

        Near(OnHill(14, 2), actor.Position, 0.05f);
    }

    private void Arrive() => arrivals++;
}
