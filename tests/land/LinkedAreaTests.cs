/*
 * Tests how an area brings in a named part of the level when the hero enters, hides it when he
 * leaves and destroys it later. The constructor swaps real loading for callbacks that only note
 * what was asked for, so a part arrives only when a test calls Arrive, which reports the newest
 * load and builds the scene by hand. Stand moves the hero and lets time pass, so a test can put
 * entering, leaving and arriving in the order it needs.
 */
using System.Numerics;
using BrixEngine;
using Stage;
using Tests.Stage;

namespace Tests.Land;

[Collection("stage")]
public sealed class LinkedAreaTests : StageFixture
{
    private const string Part = "garden";
    /// <summary>
    /// The area's judgeSize is 5, so 5 lies on the border itself and has to count as inside, while
    /// 5.1 is just beyond it.
    /// </summary>
    private const float Inside = 5, Outside = 5.1f;

    private readonly Transform hero;
    private readonly List<Action> loads = [];
    private readonly List<string> told = [];

    public LinkedAreaTests()
    {
        hero = new SceneObject("hero").Transform;
        hero.Position = new Vector3(Outside, 0, 0);
        Lightmaps.Table.AddRange(Texture.White, Texture.White, Texture.White);
        var area = new SceneObject("area").Add<DynamicLinkedArea>();
        (area.templateName, area.judgeSize, area.Hero) = (Part, new Vector3(5), hero);
        DynamicLinkedArea.RigisterActions((_, done) => loads.Add(done), () => told.Add("set up"), name => SceneLoader.Unload(name), () => told.Add("loaded"));
    }

    [Fact]
    public void A_part_comes_with_the_hero_and_goes_ten_seconds_after_him()
    {
        Stand(Inside, 1);
        var part = Arrive();
        Stand(Inside, 1.1f);
        Assert.Equal(["loaded", "set up"], told);
        // The level already holds three lightmaps, so the part's stored index 2 moves behind them
        // and becomes 5.
        Assert.Equal(3 + 2, part.GetInChildren<Renderer>()!.LightmapIndex);

        Stand(Outside, 9);
        Assert.Equal((true, false), ((bool)part, part.ActiveSelf));
        Stand(Inside, 5);
        Assert.True(part.ActiveSelf);
        Assert.Single(loads);

        Stand(Outside, 10.1f);
        Assert.False(part);
        Stand(Inside, 1);
        Assert.Equal(2, loads.Count);
    }

    [Fact]
    public void A_part_that_comes_after_the_hero_turned_back_is_never_shown()
    {
        Stand(Inside, 0.1f);
        Stand(Outside, 0.1f);

        var part = Arrive();

        Assert.False(part.ActiveSelf);
        Stand(Outside, 10.1f);
        Assert.False(part);
    }

    [Fact]
    public void A_part_on_its_way_is_not_asked_for_again()
    {
        for (var i = 0; i < 3; i++)
        {
            Stand(Outside, 2);
            Stand(Inside, 2);
        }

        Assert.Single(loads);
        Assert.True(Arrive().ActiveSelf);
    }

    [Fact]
    public void A_part_that_could_not_be_loaded_is_asked_for_at_the_next_entry()
    {
        Stand(Inside, 0.1f);
        // A failure looks like this to the area: the load is reported, but no scene ever comes.
        loads[0]();
        Stand(Inside, 1.1f);
        Stand(Outside, 0.1f);
        Stand(Inside, 0.1f);

        Assert.Equal(2, loads.Count);
        Assert.True(Arrive().ActiveSelf);
    }

    [Fact]
    public void Each_part_shows_its_own_light_whichever_came_first()
    {
        var orchard = new SceneObject("orchard area").Add<DynamicLinkedArea>();
        (orchard.templateName, orchard.judgeSize, orchard.Hero) = ("orchard", new Vector3(5), hero);
        Stand(Inside, 0.1f);
        var parts = new[] { "orchard", Part }.Select(name => Arrive(name, lightmaps: 3)).ToList();
        // Arrive reports just the newest load, so the oldest one is reported here.
        loads[0]();
        Stand(Inside, 1.1f);

        // The orchard came first and lies behind the level's 3 maps, which gives 5; its own 3 maps
        // lengthen the table to 6, so the garden's index 2 becomes 8.
        Assert.Equal([3 + 2, 3 + 3 + 2], parts.Select(static part => part.GetInChildren<Renderer>()!.LightmapIndex));
    }

    /// <summary>As with bundles, the load is reported before the scene stands.</summary>
    private SceneObject Arrive(string name = Part, int lightmaps = 0)
    {
        loads[^1]();
        var (level, scene) = (Scenes.Active, Scenes.Open(name, SceneLoadMode.Additive));
        Scenes.Active = scene;
        // Made inactive, so that Textures is filled before the component wakes up.
        var painted = new SceneObject("lightmaps", active: false);
        painted.Add<SceneLightmaps>().Textures = [.. Enumerable.Repeat(Texture.White, lightmaps)];
        painted.SetActive(true);

        var part = new SceneObject(name);
        part.Add<LODBehaviour>();
        Primitives.CreateSphere(new SceneObject("LOD_1", new SceneObject("bed", part))).Add<MeshLightmapSetting>().lightmapIndex = 2;
        Scenes.Active = level;
        Scenes.TellLoaded(scene, SceneLoadMode.Additive);
        return part;
    }

    private void Stand(float x, float seconds)
    {
        // A height of 40 is far beyond judgeSize, yet the hero still counts as inside, so height
        // must not be judged.
        hero.Position = new Vector3(x, 40, 0);
        Frames((int)(seconds * 30));
    }
}
