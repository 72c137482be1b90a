/*
 * Places colliders in an otherwise empty scene and checks what rays hit and what triggers report.
 * Rays are asked directly through Physics and must see each change at once, with no frame between;
 * triggers report only while frames run, so those tests move something, let a few frames pass and
 * read the Listener's list. Most distances follow from one shared ray that starts at z = -10 and
 * looks along +z. Place names an object after its collider's type, and these names are what the
 * Listener writes down.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class PhysicsTests : StageFixture
{
    private static readonly Ray forward = new(new Vector3(0, 0, -10), Vector3.UnitZ);

    /// <summary>
    /// A box two deep begins at z = -1, so 9 from the ray's start; a flat one lies at 0, so 10.
    /// With one side of zero it is still a rectangle, with two only a line, which nothing can hit.
    /// </summary>
    [Theory]
    [InlineData(2, 2, 2, 9f)]
    [InlineData(2, 2, 0, 10f)]
    [InlineData(-2, 2, 0, 10f)]
    [InlineData(0, 0, 0, null)]
    [InlineData(0, 2, 0, null)]
    public void A_box_is_hit_when_it_is_flat_or_negative_but_not_without_an_area(float x, float y, float z, float? distance)
    {
        Place<BoxCollider>().Size = new Vector3(x, y, z);
        Assert.Equal(distance is not null, Physics.Cast(forward, out var hit));
        if (distance is not null)
            Assert.Equal(distance.Value, hit.Distance, 3);
    }

    [Fact]
    public void Colliders_follow_their_turned_and_mirrored_objects()
    {
        var box = Place<BoxCollider>(0, 0, 5);
        box.Transform.LocalScale = new Vector3(-1, 1, 1);
        box.Transform.Euler = new Vector3(0, 45, 0);
        Assert.True(Physics.Cast(forward, out var hit));
        // The box stands 15 away and, turned by 45 degrees, points an edge at the ray, half its
        // diagonal or about 0.707 nearer. The ray meets that edge exactly, so either side's normal
        // is right and only its size is compared.
        Assert.Equal(15 - MathF.Sqrt(0.5f), hit.Distance, 3);
        Assert.Equal(MathF.Sqrt(0.5f), MathF.Abs(hit.Normal.X), 3);

        box.Transform.Position = new Vector3(3, 0, 5);
        Assert.False(Physics.Cast(forward, out _));
    }

    [Fact]
    public void A_collider_is_found_where_its_parent_has_carried_it_however_often_that_moved_unasked()
    {
        var cart = new SceneObject("cart").Transform;
        Place<BoxCollider>(0, 0, 5).Transform.SetParent(cart);
        Place<BoxCollider>(9, 9, 9);
        foreach (var moves in (int[])[1, 1, 7])
        {
            Assert.True(Physics.Cast(forward, out _));
            // The box itself is moved off the ray here, then brought back by moving only its
            // parent. The hit at the start of the next round thus depends on the collider noticing
            // its parent's move.
            for (var i = 0; i < moves; i++)
                cart.Child(0).Position += new Vector3(3, 0, 0);
            Assert.False(Physics.Cast(forward, out _));
            cart.Position -= new Vector3(3 * moves, 0, 0);
        }
    }

    [Fact]
    public void Every_shape_is_hit_where_it_begins()
    {
        var sphere = Place<SphereCollider>(0, 0, 0);
        sphere.Transform.LocalScale = new Vector3(4);
        // Height 3 with radius 0.5 puts the lower round end's middle at 1.25 - 1 = 0.25 above the
        // ray. The ray enters it sqrt(0.25 - 0.0625) = 0.433 before z = 5, so at 14.567.
        var capsule = Place<CapsuleCollider>(0, 1.25f, 5);
        capsule.Height = 3;
        var lying = Place<CapsuleCollider>(0, 0, 10);
        lying.Direction = 2;
        var plane = Place<MeshCollider>(0, 0, 15);
        plane.Mesh = new Mesh { Vertices = [new(-1, -1, 0), new(0, 2, 0), new(1, -1, 0)], Indices = [0, 1, 2] };

        var hits = Physics.CastAll(forward);

        Assert.Equal([sphere, capsule, lying, plane], hits.Select(h => h.Collider));
        foreach (var (distance, hit) in ((float[])[8, 14.5669873f, 19, 25]).Zip(hits))
            Assert.Equal(distance, hit.Distance, 3);
        Assert.All(hits, h => Assert.True(h.Normal.Z < 0));
    }

    [Fact]
    public void Rays_are_limited_by_layer_and_length()
    {
        // The boxes are placed from far to near, so the ascending distances below show that hits
        // come sorted. Walkable ones stand at odd z: the one at z = 1 begins at 0.5 and is hit at
        // 10.5, and the fourth, at 16.5, is beyond the limit of 15.
        for (var i = 0; i < 20; i++)
            Place<BoxCollider>(0, 0, 19 - i).SceneObject.Layer = i % 2 == 0 ? LayerDef.Walk_Surface : LayerDef.UI;

        Assert.Equal([10.5f, 12.5f, 14.5f], Physics.CastAll(forward, 15, 1 << LayerDef.Walk_Surface).Select(h => h.Distance));
        Assert.Equal(10, Physics.CastAll(forward, mask: LayerDef.Mask("Walk_Surface")).Length);
        Assert.Equal(3, Physics.CastAll(forward, 12).Length);
        Assert.True(Physics.CastLine(forward.Origin, Vector3.Zero, out _));
        // The nearest box begins at z = -0.5, and this line ends before it at -1.
        Assert.False(Physics.CastLine(forward.Origin, new Vector3(0, 0, -1), out _));
    }

    [Fact]
    public void A_disabled_or_destroyed_collider_is_not_found()
    {
        var first = Place<BoxCollider>();
        var second = Place<BoxCollider>(0, 0, 5);
        first.Enabled = false;
        Assert.True(Physics.Cast(forward, out var hit));
        Assert.Same(second, hit.Collider);
        // No frame runs before the next cast, so a destroyed collider must be out of reach
        // immediately.
        StageObject.Destroy(second.SceneObject);
        Assert.False(Physics.Cast(forward, out _));
    }

    [Fact]
    public void What_moves_into_a_trigger_is_reported_once_and_again_when_it_leaves()
    {
        var zone = Place<BoxCollider>();
        zone.IsTrigger = true;
        zone.Size = new Vector3(4, 1, 4);
        zone.Transform.Euler = new Vector3(0, 45, 0);
        var seen = zone.SceneObject.Add<Listener>().Seen;
        // The wall stands in the zone from the beginning and never moves, so it must not be
        // reported.
        Place<BoxCollider>(0.5f, 0, 0).SceneObject.Name = "wall";
        var walker = Place<CapsuleCollider>(5, 0, 0);
        walker.SceneObject.Name = "walker";
        Frames(3);
        Assert.Empty(seen);

        // Inside the box around the turned zone, but not in the zone.
        walker.Transform.Position = new Vector3(2.2f, 0, 2.2f);
        Frames(3);
        Assert.Empty(seen);

        // The zone's corner lies at 2.83 on this axis, so the walker touches it already here. The
        // step to 1 stays inside and must not report a second entry.
        walker.Transform.Position = new Vector3(3, 0, 0);
        Frames(3);
        walker.Transform.Position = new Vector3(1, 0, 0);
        Frames(3);
        Assert.Equal(["+walker"], seen);

        walker.Transform.Position = new Vector3(9, 0, 0);
        Frames(3);
        Assert.Equal(["+walker", "-walker"], seen);
    }

    [Fact]
    public void What_appears_in_a_trigger_enters_but_not_the_land_nor_other_layers()
    {
        var zone = Place<BoxCollider>();
        (zone.IsTrigger, zone.TriggerMask) = (true, 1 << LayerDef.Default);
        var seen = zone.SceneObject.Add<Listener>().Seen;
        Frames(3);
        // All three appear at the zone's middle. The second is on a layer outside the mask and the
        // third is a mesh, which counts as land; only the first may enter.
        Place<SphereCollider>().SceneObject.Name = "hero";
        Place<SphereCollider>().SceneObject.Layer = LayerDef.Effect;
        Place<MeshCollider>().Mesh = Primitives.Sphere;
        Frames(3);
        Assert.Equal(["+hero"], seen);

        // Moving the zone while it still holds everything must neither repeat the entry nor let
        // the other two in.
        zone.Transform.Position = new Vector3(0.1f, 0, 0);
        Frames(3);
        Assert.Equal(["+hero"], seen);
    }

    /// <summary>
    /// Each round sets a box and a ball in random poses, first 0.01 apart and then 0.01 into each
    /// other. The seed is fixed, so a failing round comes again. In the next round the first
    /// position also has to bring an exit, or the last entry in the list would still be the old
    /// "+".
    /// </summary>
    [Fact]
    public void A_ball_enters_a_trigger_when_it_touches_it_and_not_a_finger_before_however_both_stand()
    {
        var dice = new Random(1);
        var zone = Place<BoxCollider>();
        zone.IsTrigger = true;
        var seen = zone.SceneObject.Add<Listener>().Seen;
        var ball = Place<SphereCollider>(99, 0, 0);
        for (var round = 0; round < 500; round++)
        {
            zone.Size = new Vector3(Size(), Size(), Size());
            (zone.Transform.Position, zone.Transform.Euler) = (100 * Direction(), 180 * Direction());
            ball.Radius = Size();
            var away = Direction();
            // Clamping a far point to the box gives the corner, edge or side that faces that
            // direction.
            var edge = Vector3.Clamp(away * 99, -zone.Size / 2, zone.Size / 2);
            foreach (var gap in (float[])[0.01f, -0.01f])
            {
                // From its nearest point on the box, the ball's middle lies straight away from the sides that meet there.
                ball.Transform.Position = zone.Transform.ToWorldPoint(edge + Vector3.Normalize(away) * (ball.Radius + gap));
                Frames(2);
                // Round and gap stand on both sides only so that a failure names them.
                Assert.Equal((round, gap, gap < 0), (round, gap, seen.LastOrDefault() == "+SphereCollider"));
            }
        }

        float Size() => 0.1f + 3 * dice.NextSingle();

        Vector3 Direction() => new(2 * dice.NextSingle() - 1, 2 * dice.NextSingle() - 1, 2 * dice.NextSingle() - 1);
    }

    [Fact]
    public void A_polygon_knows_what_lies_inside()
    {
        var polygon = new SceneObject("polygon").Add<PolygonCollider>();
        // The corner at (2, 1) cuts a notch into the upper side. The point (2, 3) lies in it:
        // within the polygon's bounds, but outside the polygon.
        polygon.Points = [new(0, 0), new(4, 0), new(4, 4), new(2, 1), new(0, 4)];
        Assert.True(PolygonCollider.Contains(polygon.Points, new Vector2(1, 1)));
        Assert.False(PolygonCollider.Contains(polygon.Points, new Vector2(2, 3)));
        Assert.False(PolygonCollider.Contains(polygon.Points, new Vector2(5, 1)));
    }

    /// <summary>
    /// For two balls of radius 0.5 the middles may be at most 1 apart. An offset of 0.6 on two axes
    /// gives 0.85, one of 0.9 gives 1.27, although the boxes around them still overlap there.
    /// </summary>
    [Theory]
    [InlineData(0.6f, true)]
    [InlineData(0.9f, false)]
    public void A_trigger_of_triangles_is_entered_at_its_surface_not_at_its_box(float offset, bool enters)
    {
        var zone = Place<MeshCollider>();
        (zone.Mesh, zone.IsTrigger) = (Primitives.Sphere, true);
        var seen = zone.SceneObject.Add<Listener>().Seen;
        Frames(3);

        Place<SphereCollider>(offset, offset, 0);
        Frames(3);

        Assert.Equal(enters ? 1 : 0, seen.Count);
    }

    private static T Place<T>(float x = 0, float y = 0, float z = 0) where T : Collider, new()
    {
        var thing = new SceneObject(typeof(T).Name);
        // The place is set before the collider is added, so it never exists at the origin first.
        thing.Transform.Position = new Vector3(x, y, z);
        return thing.Add<T>();
    }

    private sealed class Listener : Component, ITriggerListener
    {
        public readonly List<string> Seen = [];

        public void OnTriggerEnter(Collider other) => Seen.Add("+" + other.Name);

        public void OnTriggerExit(Collider other) => Seen.Add("-" + other.Name);
    }
}
