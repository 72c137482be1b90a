/*
 * Checks that objects leave nothing half alive when they are destroyed, disabled or cloned, even
 * if a hook changes the scene in the middle of it. Hooks turns the engine's calls into delegates,
 * so a test can act from inside OnUpdate, OnDisable or OnDestroy, and Early does the same from an
 * earlier place in the frame. Many checks use a stage object as a bool, which tells whether it
 * still lives. The last tests look at materials, colliders and component names.
 */
using System.Collections;
using System.Numerics;
using Stage;

namespace Tests.Stage;

/// <summary>What objects do to each other while they come and go.</summary>
[Collection("stage")]
public sealed class LifetimeTests : StageFixture
{
    [Theory]
    [InlineData("itself")]
    [InlineData("its object")]
    [InlineData("its parent")]
    [InlineData("its scene")]
    public void What_is_being_destroyed_is_gone_already_and_is_told_once(string victim)
    {
        var before = SceneObject.LiveCount;
        var parent = new SceneObject("parent");
        var thing = new SceneObject("thing", victim == "its scene" ? null : parent);
        var hooks = thing.Add<Hooks>();
        var seenAlive = new List<bool>();
        // The hook runs in the middle of the destruction and asks for it again, through the
        // component, the object, the parent or the whole scene. By then the objects must count as
        // gone, and the second request must not lead to a second call.
        hooks.Destroyed = () =>
        {
            seenAlive.Add(thing || hooks);
            if (victim == "its scene")
                Scenes.Open("next", SceneLoadMode.Single);
            else
                StageObject.Destroy(victim switch { "itself" => hooks, "its object" => thing, _ => parent });
        };

        StageObject.Destroy(thing);
        StageObject.Destroy(parent);
        Frames();

        Assert.Equal([false], seenAlive);
        Assert.Equal(1, hooks.Freed);
        Assert.Equal(before, SceneObject.LiveCount);
        Assert.Empty(Problems);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_child_that_runs_away_when_it_is_switched_off_does_not_save_its_sibling(bool destroy)
    {
        var parent = new SceneObject("parent");
        var runaway = new SceneObject("runaway", parent);
        // SetParent(null) shortens the parent's list of children while the parent may be going
        // through it, and a plain walk by index would then step over the sibling.
        runaway.Add<Hooks>().Disabled = () => runaway.Transform.SetParent(null);
        var sibling = new SceneObject("sibling", parent).Add<MeshRenderer>();

        if (destroy)
            StageObject.Destroy(parent);
        else
            parent.SetActive(false);

        Assert.False(sibling.IsActive);
        // The runaway moves to the roots. If it is destroyed with its parent, no dead entry may
        // stay there.
        Assert.All(Scenes.Active.Roots, static root => Assert.True(root));
    }

    [Fact]
    public void Timers_and_routines_end_with_their_owner_in_the_same_frame()
    {
        var owner = new SceneObject("owner").Add<Hooks>();
        var calls = 0;
        owner.CallLater(() => calls++, 0, 0.02f);
        owner.StartRoutine(Count());
        Frames(2);
        // The reaper strikes in OnUpdate, and calls must stay 0 from then on, so neither the timer
        // nor the routine may have another turn in that same frame.
        new SceneObject("reaper").Add<Hooks>().Updated = () => StageObject.Destroy(owner);

        calls = 0;
        Frames(2);

        Assert.Equal(0, calls);

        IEnumerator Count()
        {
            for (; ; calls++)
                yield return null;
        }
    }

    [Fact]
    public void An_early_behaviour_runs_first_also_after_another_one_has_gone()
    {
        var order = new List<string>();
        new SceneObject("usual").Add<Hooks>().Updated = () => order.Add("usual");
        var leaving = new SceneObject("leaving").Add<Hooks>();
        Frames();
        StageObject.Destroy(leaving);
        // Early comes last, into a frame order that has just lost a member, and its -100 must
        // still put it in front.
        new SceneObject("early").Add<Early>().Updated = () => order.Add("early");

        order.Clear();
        Frames();

        Assert.Equal(["early", "usual"], order);
    }

    [Fact]
    public void A_renderer_keeps_its_own_materials_when_slots_are_added_or_empty()
    {
        var renderer = new SceneObject("thing").Add<MeshRenderer>();
        // Reading Material gives the renderer a copy of its own. Setting the slots below must keep
        // that copy and not make another.
        var own = renderer.Material!;
        var outline = new Material(StandardMaterials.Sprite);

        renderer.Materials = [.. renderer.Materials, null!, outline];
        Assert.Equal([own, null!, outline], renderer.Materials);

        var given = new Material(StandardMaterials.Lit);
        renderer.Material = given;
        Assert.Equal([given, null!, outline], renderer.Materials);

        // The copy returns to its slot before the end. The renderer destroys what it made itself,
        // but not outline or the standard material, which others may still use.
        renderer.SharedMaterial = own;
        StageObject.DestroyNow(renderer.SceneObject);
        Assert.Equal((false, true, true), ((bool)own, (bool)outline, (bool)StandardMaterials.Lit));
    }

    [Fact]
    public void A_clone_keeps_its_look_when_the_original_is_gone()
    {
        var original = new SceneObject("hero");
        var renderer = original.Add<MeshRenderer>();
        renderer.Material!.Color = new Color(1, 0, 0, 1);
        var outline = new Material(StandardMaterials.Lit);
        renderer.Materials = [.. renderer.Materials, outline];
        // The clone needs materials of its own, because the red one dies with the original and
        // outline is destroyed by hand.
        var copy = original.Clone().Get<MeshRenderer>()!;

        StageObject.DestroyNow(original);
        StageObject.DestroyNow(outline);

        Assert.All(copy.SharedMaterials, static material => Assert.True(material));
        Assert.Equal(new Color(1, 0, 0, 1), copy.SharedMaterial!.Color);
    }

    [Fact]
    public void A_mesh_collider_has_the_shape_that_its_object_shows_and_follows_its_changes()
    {
        var ground = new SceneObject("ground");
        ground.Add<MeshCollider>();
        var down = new Ray(new Vector3(0, 10, 0), -Vector3.UnitY);
        Assert.False(Physics.Cast(down, out _));

        var mesh = ground.Add<MeshRenderer>().Mesh = new Mesh { Vertices = [new(-1, 0, -1), new(0, 0, 1), new(1, 0, -1)], Indices = [0, 1, 2] };
        Assert.True(Physics.Cast(down, out var hit));
        Assert.Equal(10, hit.Distance, 3);

        mesh.Vertices = [.. mesh.Vertices.Select(static corner => corner + 3 * Vector3.UnitY)];
        // The collider must follow without a frame in between: raised by 3, the triangle is hit
        // after 10 - 3 = 7.
        mesh.MarkChanged();
        Assert.True(Physics.Cast(down, out hit));
        Assert.Equal(7, hit.Distance, 3);
    }

    [Fact]
    public void Two_components_cannot_have_one_name()
    {
        // Camera means the nested class here. It shares its short name with Stage.Camera, and the
        // refusal must name the one that holds it already.
        var refusal = Assert.Throws<InvalidOperationException>(static () => ComponentTypes.Register(typeof(Camera)));

        Assert.Contains("Stage.Camera", refusal.Message);
    }

    private class Hooks : Behaviour
    {
        public Action? Updated, Disabled, Destroyed;
        public int Freed;

        protected internal override void OnUpdate() => Updated?.Invoke();

        protected internal override void OnDisable() => Disabled?.Invoke();

        protected internal override void OnDestroy() => Destroyed?.Invoke();

        protected internal override void Free() => Freed++;
    }

    [FrameOrder(-100)]
    private sealed class Early : Hooks;

    private sealed class Camera : Component;
}
