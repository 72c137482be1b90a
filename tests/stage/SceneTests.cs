/*
 * Checks the life of scene objects and the geometry around them, from callbacks, routines and
 * clones to rotations, rectangles and cameras. Where time matters, a test steps the game loop by
 * hand with Frames and then looks at what happened. The behaviours at the end write their
 * callbacks into the static list calls, which the constructor empties, because xUnit makes a new
 * instance for each test but statics stay. The list has no lock, so the tests rely on running one
 * after the other.
 */
using System.Collections;
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class SceneTests : StageFixture
{
    private static readonly List<string> calls = [];

    public SceneTests() => calls.Clear();

    [Fact]
    public void A_behaviour_lives_from_creation_to_destruction_in_order()
    {
        var thing = new SceneObject("thing", active: false);
        thing.Add<Recorder>();
        Frames();
        Assert.Empty(calls);

        // An inactive object holds its callbacks back. SetActive runs create and enable at once,
        // while start waits for the next frame.
        thing.SetActive(true);
        Assert.Equal(["create", "enable"], calls);
        Frames();
        StageObject.Destroy(thing);
        Assert.False(thing);
        Frames();

        Assert.Equal(["create", "enable", "start", "update", "late", "disable", "destroy"], calls);
    }

    [Fact]
    public void The_end_of_the_game_is_the_end_of_everything_in_it()
    {
        new SceneObject("kept").KeepAcrossScenes();
        new SceneObject("thing").Add<Recorder>();
        Frames();
        // Quit comes first, so Run has to return by itself, after taking down even the object that
        // is kept across scenes.
        Loop.Quit();
        Loop.Run();

        Assert.Equal("destroy", calls[^1]);
        Assert.Equal(0, SceneObject.LiveCount);
    }

    [Fact]
    public void A_failing_callback_is_logged_with_its_path_and_the_others_still_run()
    {
        // The failing one is older and has its turn first, so the Recorder's update shows that the
        // exception did not end the frame.
        new SceneObject("bad", new SceneObject("root")).Add<Failing>();
        new SceneObject("good").Add<Recorder>();

        Frames();

        Assert.Contains(Problems, p => p.StartsWith("root/bad (Failing)"));
        Assert.Contains("update", calls);
    }

    [Fact]
    public void Updates_follow_the_order_of_their_classes_and_then_their_age()
    {
        foreach (var name in (string[])["a", "b"])
            new SceneObject(name).Add<Named>();
        // The youngest of the three runs first because its class has the order -10; a and b share
        // the default order and go by age.
        new SceneObject("engine").Add<First>();
        Frames();
        Assert.Equal(["engine", "a", "b"], calls);
    }

    [Fact]
    public void A_routine_waits_for_seconds_frames_and_others_and_ends_with_its_object()
    {
        var owner = new SceneObject("owner").Add<Recorder>();
        // Drops create and enable, so that the next check sees only what StartRoutine does: it
        // runs the routine to its first yield at once.
        calls.Clear();
        owner.StartRoutine(Steps());
        Assert.Equal(["a"], calls);
        calls.Clear();

        // The Recorder's own updates now fill the list too, hence Contains. After 30 frames in all
        // the second is not over, after 35 it is.
        Frames(2);
        Assert.Contains("b", calls);
        Frames(28);
        Assert.DoesNotContain("c", calls);
        Frames(5);
        Assert.Contains("c", calls);

        owner.Enabled = false;
        owner.SceneObject.SetActive(false);
        // Sixty frames are more than the one second left, so a missing d means that the routine
        // has stopped and is not just waiting.
        Frames(60);
        Assert.DoesNotContain("d", calls);

        static IEnumerator Steps()
        {
            calls.Add("a");
            yield return null;
            calls.Add("b");
            yield return Wait.Seconds(1);
            calls.Add("c");
            yield return Wait.Seconds(1);
            calls.Add("d");
        }
    }

    [Fact]
    public void A_clone_has_its_own_values_and_points_into_itself()
    {
        var original = new SceneObject("tree", rect: true);
        var leaf = new SceneObject("leaf", original, active: false);
        leaf.Transform.LocalPosition = new Vector3(1, 2, 3);
        var linked = original.Add<Linked>();
        linked.Target = leaf;
        linked.Numbers = [1, 2];

        var copy = original.Clone();
        var copied = copy.Get<Linked>()!;
        // The added 3 must not show up in the original's list, and Target must lead to the copy's
        // leaf, not to the original's.
        copied.Numbers.Add(3);

        Assert.Same(copy.Child("leaf"), copied.Target);
        Assert.Equal([1, 2], linked.Numbers);
        Assert.Equal(new Vector3(1, 2, 3), copied.Target!.Transform.LocalPosition);
        Assert.False(copied.Target.ActiveSelf);
        Assert.NotNull(copy.Rect);
    }

    [Fact]
    public void Another_parent_keeps_the_place_in_the_world_if_asked()
    {
        var parent = new SceneObject("parent");
        parent.Transform.Position = new Vector3(5, 0, 0);
        parent.Transform.Euler = new Vector3(0, 90, 0);
        parent.Transform.LocalScale = new Vector3(2);
        var child = new SceneObject("child");
        child.Transform.Position = new Vector3(1, 2, 3);

        // The place in the world stays and the local values are worked out anew: (1, 2, 3) is (-4,
        // 2, 3) from the parent, which turned back by 90 degrees and halved gives (-1.5, 1, -2),
        // with a local scale of 0.5.
        child.Transform.SetParent(parent.Transform);

        Assert.True(Vector3.Distance(new Vector3(1, 2, 3), child.Transform.Position) < 1e-4f);
        Assert.True(Vector3.Distance(Vector3.One, child.Transform.WorldScale) < 1e-4f);
    }

    /// <summary>
    /// The turn about z comes first and leaves forward where it is, then x, then y: 30, 40, 50
    /// gives (sin 40 cos 30, -sin 30, cos 40 cos 30).
    /// </summary>
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(30, 40, 50, 0.5566704f, -0.5f, 0.6634139f)]
    public void A_positive_turn_about_y_takes_forward_to_the_right(float x, float y, float z, float fx, float fy, float fz)
    {
        var rotation = Rotations.FromEuler(x, y, z);
        Assert.True(Vector3.Distance(new Vector3(fx, fy, fz), Vector3.Transform(Vector3.UnitZ, rotation)) < 1e-5f);
        // Compares rotations instead of angles, since different angles can mean the same rotation,
        // as when x is 90.
        Assert.True(Rotations.Angle(rotation, Rotations.FromEuler(Rotations.ToEuler(rotation))) < 0.1f);
        Assert.True(Rotations.Angle(rotation, Rotations.Look(Vector3.Transform(Vector3.UnitZ, rotation), Vector3.Transform(Vector3.UnitY, rotation))) < 0.1f);
    }

    [Fact]
    public void Rectangles_follow_their_anchors()
    {
        var panel = new SceneObject("panel", rect: true).Rect!;
        panel.SizeDelta = new Vector2(400, 200);
        var child = new SceneObject("child", panel.SceneObject, rect: true).Rect!;
        child.Stretch(10);
        Assert.Equal(new Vector2(380, 180), child.Size);

        // The anchor is now the panel's upper right corner, (200, 100) from its middle; less 5
        // each way that is (195, 95). When the panel shrinks to 100 by 100, the corner is at (50,
        // 50) and the child follows untouched.
        child.AnchorMin = child.AnchorMax = Vector2.One;
        child.Pivot = Vector2.One;
        child.SizeDelta = new Vector2(50, 20);
        child.AnchoredPosition = new Vector2(-5, -5);
        Assert.Equal(new Vector3(195, 95, 0), child.LocalPosition);

        panel.SizeDelta = new Vector2(100, 100);
        Assert.Equal(new Vector3(45, 45, 0), child.LocalPosition);
    }

    [Fact]
    public void A_camera_maps_between_world_and_screen()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new Vector3(3, 4, -20);
        camera.IsOrthographic = true;
        camera.OrthographicSize = 4.9f;
        foreach (var perspective in (bool[])[false, true])
        {
            camera.IsOrthographic = !perspective;
            var point = new Vector3(3.5f, 5, 2);
            var screen = camera.WorldToScreen(point);
            // Depth is measured along the view, 2 - (-20) = 22, in both projections. The point is
            // right of and above the camera, so its pixel lies beyond the middle, (216, 384).
            Assert.Equal(22, screen.Z, 3);
            Assert.True(screen.X > 216 && screen.Y > 384, $"{screen}");
            Assert.True(Vector3.Distance(point, camera.ScreenToWorld(screen)) < 1e-3f);
            var ray = camera.ScreenRay(new Vector2(screen.X, screen.Y));
            Assert.True(Vector3.Cross(point - ray.Origin, ray.Direction).Length() < 1e-3f);
        }
    }

    [Fact]
    public void Changing_scenes_leaves_only_what_is_kept()
    {
        var before = SceneObject.LiveCount;
        var kept = new SceneObject("kept");
        kept.KeepAcrossScenes();
        for (var i = 0; i < 100; i++)
        {
            _ = new SceneObject("child", new SceneObject($"farm {i}"));
            Scenes.Open("next", SceneLoadMode.Single);
        }
        // Both objects of each round must be gone as soon as Open returns, since no frame runs in
        // between.
        Assert.Equal(before + 1, SceneObject.LiveCount);
        Assert.Same(kept, SceneObject.Find("kept"));
        Assert.Null(SceneObject.Find("farm 99"));
    }

    [Fact]
    public void Objects_at_the_top_of_a_scene_can_be_put_in_another_order()
    {
        var (first, second) = (new SceneObject("first").Transform, new SceneObject("second").Transform);

        // An index below zero means the first place, so second moves ahead of first.
        second.SiblingIndex = -5;
        first.SiblingIndex = 1;

        Assert.Equal((0, 1), (second.SiblingIndex, first.SiblingIndex));
    }

    private sealed class Recorder : Behaviour
    {
        protected internal override void OnCreate() => calls.Add("create");

        protected internal override void OnEnable() => calls.Add("enable");

        protected internal override void OnStart() => calls.Add("start");

        protected internal override void OnUpdate() => calls.Add("update");

        protected internal override void OnLateUpdate() => calls.Add("late");

        protected internal override void OnDisable() => calls.Add("disable");

        protected internal override void OnDestroy() => calls.Add("destroy");
    }

    private sealed class Failing : Behaviour
    {
        protected internal override void OnUpdate() => throw new InvalidOperationException("broken");
    }

    private class Named : Behaviour
    {
        protected internal override void OnUpdate() => calls.Add(SceneObject.Name);
    }

    [FrameOrder(-10)]
    private sealed class First : Named;

    private sealed class Linked : Component
    {
        public SceneObject? Target;
        public List<int> Numbers = [];
    }
}
