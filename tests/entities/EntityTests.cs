using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Entities;

[Collection("stage")]
public sealed class EntityTests : WorldFixture
{
    /// <summary>What an entity keeps for its load, each with a value that the dice choose.</summary>
    private static readonly Func<Random, Action<Entity>>[] settings =
    [
        dice => With(Any(dice), (entity, value) => entity.Position = value),
        dice => With(Rotations.FromEuler(Any(dice) * 30), (entity, value) => entity.Rotation = value),
        dice => With(Any(dice), (entity, value) => entity.Orientation = value),
        dice => With(new Vector3(dice.Next(1, 4)), (entity, value) => entity.Scale = value),
        dice => With(dice.Next(2) == 0, (entity, value) => entity.Visible = value),
        dice => With(dice.Next(2) == 0, (entity, value) => entity.EnableCollid = value),
        dice => With(dice.Next(10, 15), (entity, value) => entity.Layer = value),
    ];

    /// <summary>What leaves traces on an instance, at whatever time.</summary>
    private static readonly Action<Entity, Random>[] deeds =
    [
        (entity, _) => entity.Load(),
        (entity, _) => entity.Load(),
        (entity, _) => entity.Reload(),
        (entity, dice) => entity.Name = dice.Next(2) == 0 ? Crate : Sparks,
        (entity, dice) => settings[dice.Next(settings.Length)](dice)(entity),
        (entity, dice) => (entity.Weight, entity.EnablePhysics) = (50, dice.Next(2) == 0),
        (entity, _) => (entity.RenderVisible, entity.CastShadows) = (false, CastShadows.Yes),
        (entity, _) => entity.SetSortingOrder(7),
        (entity, _) => entity.SetSpeed(2),
        (entity, _) => entity.Pause(),
        (entity, _) => entity.DeletePhysics(),
        (entity, _) => entity.SetColor("_Color", Color.Black),
        (entity, _) => entity.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = "sf/role-Glaze" }),
        (entity, _) => entity.ShowBoundLineRenderer(true),
        (entity, _) => entity.AutoDestory(0.05f),
        (entity, dice) => entity.AddAttach(dice.Next(2) == 0 ? Crate : Sparks, "lid").Load(),
        (entity, dice) => entity.RemoveAttach(entity.GetAttchByName(Crate), noDelete: dice.Next(2) == 0),
        (entity, _) => World.DelEntity(entity),
        (entity, _) => entity.Destroy(),
    ];

    [Fact]
    public void Ten_thousand_lives_end_alike_whenever_the_template_comes_and_leave_nothing_behind()
    {
        var asNew = (Crate: Pooled(Crate), Sparks: Pooled(Sparks));
        for (var seed = 0; seed < 10_000; seed++)
        {
            var dice = new Random(seed);
            Store.Delay = () => dice.Next(3);
            CompareEarlyAndLate(dice, seed);
            Live(dice);

            while (World.Container.GetEntityByIndex(0) is { } left)
                World.DelEntity(left);
            Store.NextFrame();
            Store.NextFrame();
            Store.Delay = () => 0;
            Assert.True((0, 0, 0) == (EntityCount, World.EffectCount, Store.InUse), $"seed {seed} leaves something");
            Assert.Equal((seed, asNew), (seed, (Pooled(Crate), Pooled(Sparks))));
        }

        Assert.Empty(Problems);
    }

    [Fact]
    public void What_is_set_before_the_load_counts_from_the_parent_and_afterwards_in_the_world()
    {
        var parent = new SceneObject("cart").Transform;
        parent.Position = new Vector3(10, 0, 0);
        var crate = World.AddEntity(Crate);
        (crate.Parent, crate.Position, crate.LocalPosition, crate.RenderVisible) = (parent, new Vector3(1, 2, 3), Vector3.One, false);
        crate.Load();
        Assert.Equal((new Vector3(11, 2, 3), true), (crate.Position, crate.RenderVisible));

        crate.Position = new Vector3(1, 2, 3);
        Assert.Equal(new Vector3(-9, 2, 3), crate.LocalPosition);
    }

    [Fact]
    public void Bounds_grow_from_the_feet_with_the_width_of_the_scale()
    {
        var crate = Loaded(Crate);
        crate.Bound = Bounds.Around(Vector3.One, Vector3.One);
        (crate.Scale, crate.Position) = (new Vector3(2, 3, 4), new Vector3(5, 0, 0));
        Assert.Equal(Bounds.Around(new Vector3(6, 2, 1), new Vector3(2)), crate.BoundInScene);
    }

    [Fact]
    public void A_timed_effect_ends_once_after_its_time_without_the_pause_and_leaves_scene_and_owner()
    {
        var owner = Actor();
        var effect = owner.AddEffect(Sparks, "hand-right", time: 1);
        Run(2);
        effect.Load();
        Run(0.5f);
        World.Pause();
        Run(2);
        World.Restart();
        Run(0.4f);
        Assert.Equal((2, 1, "hand-right"), (EntityCount, World.EffectCount, effect.Parent!.Name));

        Run(0.2f);
        Assert.Equal((1, 0), (EntityCount, World.EffectCount));
        Assert.Null(owner.GetAttchByName(Sparks));
        World.DelEntity(effect);
        World.DelEntity(owner);
        Assert.Equal(0, World.EffectCount);
        Assert.Equal("Entity already destroyed", Assert.Throws<InvalidOperationException>(effect.Load).Message);
    }

    [Fact]
    public void Who_joins_or_leaves_during_the_update_does_so_after_it_and_one_who_fails_stops_nobody()
    {
        var (broken, actor) = (Actor(), Actor());
        Entity? passing = null, staying = null;
        broken.OnUpdate = () => throw new InvalidOperationException("stumbles");
        actor.OnUpdate = () =>
        {
            (passing, staying) = (Loaded(Crate), Loaded(Crate));
            World.DelEntity(passing);
            World.DelEntity(actor);
            Assert.Equal((2, true), (EntityCount, actor.IsLoaded));
        };
        Frame();

        Assert.Equal([broken, staying], [World.Container.GetEntityByIndex(0), World.Container.GetEntityByIndex(1)]);
        Assert.True(EntityCount == 2 && passing!.IsDestroyed && actor.IsDestroyed);
        Assert.Contains("stumbles", Assert.Single(Problems));
    }

    [Fact]
    public void What_is_no_template_leaves_an_entity_without_an_object_and_is_given_back()
    {
        Store.Add("letter.txt", new TextAsset("letter.txt", []));
        var entity = Loaded("letter.txt");
        Assert.Equal((ResStatus.ERROR, null, false), (entity.ResStatus, entity.GetBindPoint("self"), entity.SetSortingOrder(1)));
        World.DelEntity(entity.ID);
        Assert.Equal(0, Store.InUse);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Particles_wait_for_the_material_that_they_borrow_and_its_owner_always_goes_back(bool endsBefore)
    {
        ResConfig.GotAssetAction = BrixRootCore.ResMgr.GetAsset;
        Store.Delay = () => 2;
        var smoke = Template.Parse("""{ "ParticleSystem": true, "ResConfig": { "ParticleMaterialName": "crate" } }""", "smoke").Create();
        Assert.False(smoke.ActiveSelf);
        if (endsBefore)
            StageObject.Destroy(smoke.Get<ResConfig>());

        Run(0.2f);
        Assert.Equal((!endsBefore, !endsBefore), (smoke.ActiveSelf, smoke.Get<ParticleSystem>()!.SharedMaterial == StandardMaterials.Lit));
        Assert.Equal((0, null), (Store.InUse, smoke.Get<ResConfig>()));
    }

    [Fact]
    public void An_entity_is_not_seen_before_its_particles_have_the_material_that_they_borrow()
    {
        ResConfig.GotAssetAction = BrixRootCore.ResMgr.GetAsset;
        Store.Add("smoke", Template.Parse("""{ "ParticleSystem": true, "ResConfig": { "ParticleMaterialName": "crate" } }""", "smoke"));
        Store.Delay = () => 2;
        var smoke = Loaded("smoke");
        while (smoke.ResStatus != ResStatus.OK)
            Frame();

        var particles = smoke.SceneObject!.Get<ParticleSystem>()!;
        Assert.Null(particles.SharedMaterial);
        Run(0.2f);
        Assert.Same(StandardMaterials.Lit, particles.SharedMaterial);

        World.DelEntity(smoke);
        Store.Delay = () => 0;
        Assert.Same(particles, Loaded("smoke").SceneObject!.Get<ParticleSystem>());
        Assert.Same(StandardMaterials.Lit, particles.SharedMaterial);
    }

    [Fact]
    public void Who_joins_during_the_pause_stands_still_until_it_ends()
    {
        World.Pause();
        var (actor, sparks) = (Actor(), Loaded(Sparks));
        var (stand, system) = (actor.Animation!["person_Stand"]!, sparks.SceneObject!.Get<ParticleSystem>()!);
        Run(0.5f);
        Assert.Equal((0, 0), (stand.Time, system.ParticleCount));

        World.Restart();
        Run(0.5f);
        Assert.True(stand.Time > 0.4f && system.ParticleCount > 10);
    }

    private static Action<Entity> With<T>(T value, Action<Entity, T> set) => entity => set(entity, value);

    private static Vector3 Any(Random dice) => new(dice.Next(1, 9), dice.Next(-9, 9), dice.Next(-9, 9));

    /// <summary>All that can be seen of an instance.</summary>
    private static string Describe(SceneObject thing)
    {
        var parts = thing.Components.Select(component => component switch
        {
            Transform place => $"{place.LocalPosition} {Vector3.Round(place.Forward * 100) + Vector3.Zero} {Vector3.Round(place.LocalScale * 100)}",
            ParticleSystem system => $"{system.Enabled} {system.PlaybackSpeed} {system.IsPaused} {system.SortingOrder}",
            Renderer renderer =>
                $"{renderer.Enabled} {renderer.CastsShadow} {renderer.SortingOrder} {string.Join('+', renderer.SharedMaterials.Select(material => material.Id))}",
            Body body => $"{body.Mass} {body.IsFrozen} {body.UsesGravity}",
            _ => $"{component.GetType().Name} {component.Enabled}",
        });
        var children = Enumerable.Range(0, thing.Transform.ChildCount).Select(i => Describe(thing.Transform.Child(i).SceneObject));
        return $"{thing.Name} {thing.ActiveSelf} {thing.Layer} [{string.Join(", ", parts)}] ({string.Join(", ", children)})";
    }

    /// <summary>The next instance out of the pool.</summary>
    private static string Pooled(string template)
    {
        var seen = "";
        BrixRootCore.ResMgr.GetAsset(template, (name, thing) =>
        {
            seen = Describe((SceneObject)thing!);
            BrixRootCore.ResMgr.ReleaseAsset(name, thing);
        });
        return seen;
    }

    private void CompareEarlyAndLate(Random dice, int seed)
    {
        var told = Enumerable.Range(0, dice.Next(6)).Select(_ => settings[dice.Next(settings.Length)](dice)).ToList();
        var (early, late) = ((Entity)World.AddEntity(Crate), Loaded(Crate));
        told.ForEach(set => set(early));
        early.Load();
        Store.NextFrame();
        Store.NextFrame();
        told.ForEach(set => set(late));
        Assert.Equal((seed, Describe(late.SceneObject!)), (seed, Describe(early.SceneObject!)));
    }

    private void Live(Random dice)
    {
        World.AddEffect(Sparks, Any(dice), Quaternion.Identity, 1, dice.Next(2) * 0.05f);
        World.AddEntity(Crate);
        for (var step = 0; step < 16 && EntityCount > 0; step++)
        {
            deeds[dice.Next(deeds.Length)](World.Container.GetEntityByIndex(dice.Next(EntityCount))!, dice);
            if (dice.Next(5) == 0)
                Frame();
        }
    }
}
