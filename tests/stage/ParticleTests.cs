/*
 * Runs particle systems and trails for a counted number of frames and checks how many particles
 * live and how far their bounds reach. Make builds each system on an inactive object and then
 * activates it, which starts it with its settings in place. The expected counts fit frames of
 * about 1/30 second, and most limits leave room for a particle more or less. Simulate and
 * Particles.Step move systems on without a frame of the stage.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class ParticleTests : StageFixture
{
    [Fact]
    public void A_system_sends_out_its_rate_and_its_particles_live_their_time()
    {
        // Once the first particles have begun to die, about rate times life are alive: 20 * 0.5 =
        // 10.
        var system = Make(s => (s.Rate, s.StartLife) = (20, new Vector2(0.5f)));
        Frames(46);
        Assert.InRange(system.ParticleCount, 9, 11);
        system.Stop();
        // Stopping ends only the sending out. The system counts as playing until its last particle
        // is gone, at most half a second later, which the 20 frames below cover.
        Assert.True(system.IsPlaying);
        Frames(20);
        Assert.Equal(0, system.ParticleCount);
        Assert.False(system.IsPlaying);
    }

    /// <summary>
    /// Disabling the component only hides it: 61 frames at 30 a second give about 60 particles,
    /// half of them sent out unseen. Deactivating the object clears them, even while the component
    /// is disabled.
    /// </summary>
    [Fact]
    public void A_system_that_is_switched_off_runs_on_unseen_and_ends_with_its_object()
    {
        var system = Make(s => (s.Rate, s.StartLife) = (30, new Vector2(10)));
        Frames(31);
        system.Enabled = false;
        Frames(30);
        system.Enabled = true;
        Assert.InRange(system.ParticleCount, 59, 61);

        system.Enabled = false;
        system.SceneObject.SetActive(false);
        Frames(30);
        Assert.Equal(0, system.ParticleCount);
    }

    [Fact]
    public void Bursts_come_after_the_delay_and_again_in_every_cycle()
    {
        // The first burst is due at 0.5 + 0.2 = 0.7 seconds and dies at 1.0; with a cycle of one
        // second the next comes at 1.7 and dies at 2.0. The 75 frames end at about 2.5, before a
        // third.
        var system = Make(s => (s.Rate, s.StartDelay, s.Duration, s.Bursts) = (0, 0.5f, 1, [new ParticleBurst { Time = 0.2f, Count = 5 }]));
        system.StartLife = new Vector2(0.3f);
        var counts = new List<int>();
        for (var i = 0; i < 75; i++)
        {
            Frames();
            // Only changes are noted, so the list does not depend on the exact frame of a burst.
            if (counts.Count == 0 || counts[^1] != system.ParticleCount)
                counts.Add(system.ParticleCount);
        }
        Assert.Equal([0, 5, 0, 5, 0], counts);
    }

    [Fact]
    public void Clearing_and_playing_begins_anew_also_below()
    {
        var parent = Make(s => (s.Rate, s.Loop, s.Bursts) = (0, false, [new ParticleBurst { Count = 3 }]));
        var child = Make(s => (s.Rate, s.Loop, s.Bursts) = (0, false, [new ParticleBurst { Count = 2 }]));
        child.Transform.SetParent(parent.Transform);
        Frames(3);
        parent.Clear();
        Assert.Equal(0, parent.ParticleCount + child.ParticleCount);
        parent.Play();
        Frames(3);
        Assert.Equal((3, 2), (parent.ParticleCount, child.ParticleCount));
    }

    /// <summary>
    /// After Simulate the system stands still until it is moved on by hand, so frames must not
    /// change its bounds by even a rounding error. Two particles after 1.5 seconds at one a second
    /// show that the first does not wait a whole second.
    /// </summary>
    [Fact]
    public void A_simulated_system_stands_still_at_that_moment()
    {
        var system = Make(s => (s.StartSpeed, s.Shape, s.Rate, s.StartLife) = (new Vector2(2), EmitterShape.Point, 1, new Vector2(10)));
        system.Simulate(1.5f);
        Assert.Equal(2, system.ParticleCount);
        var far = system.Bounds.Max.Z;
        Frames(10);
        Assert.Equal(far, system.Bounds.Max.Z);
        // Without a restart the same particles fly on: one second at speed 2 carries the foremost
        // 2 units further, and a third particle joins.
        system.Simulate(1, restart: false);
        Assert.Equal(far + 2, system.Bounds.Max.Z, 2);
        Assert.Equal(3, system.ParticleCount);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 50)]
    public void Particles_stay_in_the_world_or_go_with_the_system(bool inWorld, float x)
    {
        var system = Make(s => (s.UsesWorldSpace, s.StartSpeed, s.Shape, s.StartLife) = (inWorld, Vector2.Zero, EmitterShape.Point, new Vector2(10)));
        Frames(10);
        // No more particles may come after the move; new ones would start at 50 and shift the
        // middle of the bounds.
        system.Stop();
        system.Transform.Position = new Vector3(50, 0, 0);
        Frames();
        Assert.Equal(x, system.Bounds.Center.X, 2);
    }

    [Fact]
    public void Real_time_runs_on_while_the_game_stands()
    {
        var game = Make(_ => { });
        var real = Make(s => s.UsesRealTime = true);
        Frames(2);
        Time.Scale = 0;
        Frames(15);
        Assert.True(real.ParticleCount > game.ParticleCount + 3);
    }

    [Fact]
    public void A_trail_follows_and_fades()
    {
        var trail = new SceneObject("comet").Add<TrailRenderer>();
        trail.Life = 0.5f;
        for (var i = 0; i < 30; i++)
        {
            // At 0.1 units a frame, a life of 0.5 seconds keeps about 15 frames of the way, so
            // some 1.5 of the 2.9 units. Standing still for 20 frames lets that run out as well.
            trail.Transform.Position = new Vector3(i * 0.1f, 0, 0);
            Frames();
        }
        Assert.InRange(trail.Bounds.Size.X, 1.3f, 1.8f);
        Frames(20);
        Assert.InRange(trail.Bounds.Size.X, 0, 0.3f);
    }

    [Fact]
    public void Running_systems_allocate_nothing()
    {
        var system = Make(s => (s.Rate, s.SizeOverLife, s.ColorOverLife) = (200, [0, 1, 0], [Color.White, Color.Black]));
        system.Stretch = 0.1f;
        var trail = system.SceneObject.Add<TrailRenderer>();
        var camera = new SceneObject("camera").Add<Camera>();
        var queue = new DrawQueue();
        // Buffers grow and code is compiled while things warm up, so both must be over before
        // counting begins. Draw then calls only the particle code, which keeps the rest of a frame
        // out of the count.
        Frames(60);
        Draw(50);
        var before = Allocations.Begin();
        Draw(100);
        // The runtime counts this thread's bytes, so a single allocation in the 100 rounds breaks
        // the equality.
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Draw(int times)
        {
            for (var i = 0; i < times; i++)
            {
                trail.Transform.Position = new Vector3(i % 20 * 0.1f, 0, 0);
                Particles.Step();
                system.Draw(queue, camera);
                trail.Draw(queue, camera);
                queue.Clear();
            }
        }
    }

    [Fact]
    public void Systems_further_down_are_simulated_with_their_parent()
    {
        var (parent, child) = (Make(static s => s.Rate = 1), Make(static s => (s.Rate, s.StartLife) = (1, new Vector2(10))));
        // The object between has no system of its own; the search for children must go on through
        // it.
        child.Transform.SetParent(new SceneObject("between", parent.SceneObject).Transform);

        parent.Simulate(1.5f, withChildren: true);

        Assert.Equal(2, child.ParticleCount);
    }

    private static ParticleSystem Make(Action<ParticleSystem> settings)
    {
        var thing = new SceneObject("effect", active: false);
        var system = thing.Add<ParticleSystem>();
        settings(system);
        thing.SetActive(true);
        return system;
    }
}
