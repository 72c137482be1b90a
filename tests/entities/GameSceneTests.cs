using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Builder.Levels;
using Stage;

namespace Tests.Entities;

[Collection("stage")]
public sealed class GameSceneTests : WorldFixture
{
    private readonly List<string> told = [];

    public GameSceneTests()
    {
        World.OnEnterScene = () => told.Add("enter");
        World.OnDynamicLoadedOk = () => told.Add("ready");
        World.OnLeaveScene = () => told.Add("leave");
    }

    [Fact]
    public void A_level_is_ready_once_when_the_parts_that_it_asked_for_have_come()
    {
        Enter("plain");
        Assert.Equal(["enter", "ready"], told);

        told.Clear();
        World.OnEnterScene += () =>
        {
            World.ExpectDynamicPart();
            World.NotifyLoadDynamicFinished();
            World.ExpectDynamicPart();
        };
        World.LoadScene("wide", withDetour: false, clearRes: true);
        Enter("wide");
        Assert.Equal(["leave", "enter"], told);
        World.NotifyLoadDynamicFinished();
        World.ExpectDynamicPart();
        World.NotifyLoadDynamicFinished();
        Assert.Equal(["leave", "enter", "ready"], told);
    }

    [Fact]
    public void A_scene_without_terrain_is_not_entered()
    {
        Enter("void", terrain => terrain.Name = "other");
        Assert.Empty(told);
        Assert.Contains("can not find terrain", Assert.Single(Problems));
    }

    [Fact]
    public void The_path_data_of_a_level_that_is_left_answers_no_more_however_late_it_comes()
    {
        EnterHillside();
        Assert.True(World.IsPositionWalkable(null, OnHill(2, 2)));

        Store.Delay = () => 3;
        World.LoadScene("hill", withDetour: true, clearRes: true);
        Assert.False(World.IsPositionWalkable(null, OnHill(2, 2)));
        World.LoadScene("other", withDetour: false, clearRes: false);
        Run(0.5f);
        List<Vector3>? path = null;
        Assert.Equal(DetourState.DT_ERR_NO_MESH, World.GetPath(OnHill(2, 2), OnHill(3, 3), ref path, null, 0));
        Assert.Equal(0, Store.InUse);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_entity_that_was_loading_when_the_level_was_left_can_be_loaded_in_the_next(bool duringTheUpdate)
    {
        Entity crate = null!;
        var actor = Actor();
        Store.Delay = () => 3;
        actor.OnUpdate = () =>
        {
            (actor.OnUpdate, crate) = (null, Loaded(Crate));
            World.OnLeave();
        };
        if (!duringTheUpdate)
            actor.OnUpdate();
        Run(0.5f);
        Assert.Equal(ResStatus.NONE, crate.ResStatus);
        crate.Load();
        Run(0.5f);
        Enter("next");
        Assert.True(crate.IsLoaded);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_timed_effect_ends_with_the_level_that_it_waits_for_or_hangs_in(bool hangs)
    {
        var effect = World.AddEffect(Sparks, default, Quaternion.Identity, 1, time: 0.5f);
        effect.Parent = hangs ? new SceneObject("fountain").Transform : null;
        Store.Delay = () => hangs ? 0 : 3;
        effect.Load();

        World.OnLeave();
        Enter("next");
        Run(0.2f);

        Assert.Equal((0, 0), (EntityCount, World.EffectCount));
    }

    [Fact]
    public void Rays_find_the_nearest_ground_and_change_nothing_where_there_is_none()
    {
        Enter("tower", terrain => terrain.Add<SceneConfig>().BornPoint = new Vector3(1, -5, 1));
        foreach (var height in (float[])[2, 9, 5])
            AddFloor(new Vector3(0, height, 0), 4);

        Near(new Vector3(1, 9, 1), World.GetBornPoint(0));
        Assert.Equal(9, World.GetHeight(0, 0, refY: 0), 0.001f);
        Assert.Equal(3, World.GetHeight(50, 0, refY: 3));
    }

    [Theory]
    [InlineData(0, 6, 2)]
    [InlineData(1.5f, 4.5f, 2)]
    [InlineData(9, 0, 0)]
    public void A_path_stops_its_distance_short_of_the_end(float distance, float lastX, int points)
    {
        EnterHillside();
        List<Vector3>? path = null;
        Assert.Equal(DetourState.DT_SUCCESS, World.GetPath(OnHill(2, 2), new Vector3(6, 0, 2), ref path, null, distance));
        Assert.Equal(points, path!.Count);
        if (points > 0)
            Near(OnHill(lastX, 2), path[^1], 0.01f);
    }

    [Fact]
    public void A_goal_beyond_the_ground_is_moved_to_its_edge()
    {
        EnterHillside();
        List<Vector3>? path = null;
        Assert.Equal(DetourState.DT_SUCCESS, World.GetPath(OnHill(10, 4), OnHill(23, 4), ref path, null, 0));
        Near(OnHill(20, 4), path![^1], 0.3f);
    }

    [Fact]
    public void An_obstacle_takes_the_place_of_one_with_its_centre_and_frees_its_ground_only_once()
    {
        World.GetComponent<DetourMgr>()!.LoadAStar([new AStarTile(4, 0, TileGrid.Write(30, 30, 1, (_, _) => (false, 0)))]);
        var (cart, barrel, beside) = (new Vector3(10, 0, 10), new Vector3(10.5f, 0, 10), new Vector3(13, 0, 10));
        World.AddObstacle(cart, obstacleRadius: 4);
        Assert.False(World.IsPositionWalkable(null, beside));
        World.AddObstacle(cart, 2, 2);
        Assert.True(World.IsPositionWalkable(null, beside));

        World.AddObstacle(barrel, 2, 2);
        World.RemoveObstacle(cart);
        World.RemoveObstacle(cart);
        Assert.False(World.IsPositionWalkable(null, barrel));
    }

    [Fact]
    public void What_was_put_in_the_way_before_the_grid_came_stands_in_it_and_not_in_the_next_levels()
    {
        var (cart, barrel) = (new Vector3(10, 0, 10), new Vector3(20, 0, 10));
        Enter("slow");
        World.AddObstacle(cart, 2, 2);
        World.AddObstacle(barrel, 2, 2);
        World.RemoveObstacle(barrel);
        LoadGrid();
        Assert.Equal((false, true), (World.IsPositionWalkable(null, cart), World.IsPositionWalkable(null, barrel)));
        World.RemoveObstacle(cart);
        Assert.True(World.IsPositionWalkable(null, cart));

        World.OnLeave();
        Enter("left too soon");
        World.AddObstacle(cart, 2, 2);
        World.OnLeave();
        Enter("next");
        LoadGrid();
        Assert.True(World.IsPositionWalkable(null, cart));

        static void LoadGrid() => World.GetComponent<DetourMgr>()!.LoadAStar([new AStarTile(4, 0, TileGrid.Write(30, 30, 1, (_, _) => (false, 0)))]);
    }

    [Fact]
    public void Camera_and_areas_follow_the_hero_from_his_load_on()
    {
        CameraTransitionArea area = null!;
        Enter("gate", terrain => area = new SceneObject("area", terrain).Add<CameraTransitionArea>());
        World.SetHeroSceneObj = _ => told.Add("first");
        World.SetHeroSceneObj = _ => told.Add("second");
        Store.Delay = () => 2;
        var hero = Actor();
        World.SetHero(hero);
        World.AddHeroLoadListener();
        Assert.Null(area.target);

        Run(0.2f);
        Assert.Equal(["enter", "ready", "first", "second"], told);
        Assert.Equal((hero.Transform, hero), (area.target, World.Camera.LookAtTarget));
    }

    [Fact]
    public void A_hero_who_comes_along_is_known_to_the_next_level()
    {
        var hero = Actor();
        World.SetHero(hero);
        var (gate, garden) = (default(CameraTransitionArea), default(DynamicLinkedArea));

        Enter("next", terrain => (gate, garden) = (terrain.Add<CameraTransitionArea>(), terrain.Add<DynamicLinkedArea>()));

        Assert.Equal((hero.Transform, hero.Transform), (gate!.target, garden!.Hero));
    }

    [Fact]
    public void Music_that_did_not_start_is_tried_again_and_an_actor_stops_the_sound_that_is_named()
    {
        World.AddBackgroundMusic("tune.wav");
        Frame();
        Store.Add("tune.wav", SoundClip.Decode(Tone(5), "tune.wav"));
        World.AddBackgroundMusic("tune.wav");
        var music = World.BackMusic;
        World.AddBackgroundMusic("tune.wav");
        Assert.True(World.IsPlayingBackgroundMusic && World.BackMusic == music);

        var actor = Actor();
        actor.PlayAudio("tune.wav", bLoop: true);
        var voice = actor.SceneObject!.Get<AudioSource>()!;
        Assert.True(voice.IsPlaying && voice.Loop);
        actor.StopAudio("tune.wav");
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void The_end_of_the_container_is_the_end_of_all_its_entities()
    {
        var (crate, actor) = (Loaded(Crate), Actor());

        World.Container.OnDestroy();

        Assert.Equal((0, true, true, 0), (EntityCount, crate.IsDestroyed, actor.IsDestroyed, Store.InUseOf(Crate)));
    }

    [Theory]
    [InlineData(2, true, 2)]
    [InlineData(0, false, 9)]
    public void A_point_is_put_on_the_grids_ground_only_where_that_has_a_height(float ground, bool isFound, float height)
    {
        World.GetComponent<DetourMgr>()!.LoadAStar([new AStarTile(4, 0, TileGrid.Write(30, 30, 1, (_, _) => (false, ground)))]);
        var point = new Vector3(10, 9, 10);

        Assert.Equal(isFound, World.getIntersectTerrainPos(null, ref point));
        Assert.Equal(new Vector3(10, height, 10), point);
    }

    [Fact]
    public void The_end_of_the_container_destroys_its_entities_with_what_they_hold()
    {
        var (holder, other) = (Actor(), Actor());
        var crate = (Entity)holder.AddAttach(Crate, "hand-right");
        crate.Load();
        Run(0.2f);
        Assert.Same(crate, holder.GetAttchById(crate.ID));

        World.Container.OnDestroy();
        Run(0.2f);

        Assert.All([holder, other, crate], static entity => Assert.True(entity.IsDestroyed));
        Assert.Equal((0, 0, 0), (World.Container.GetEntityCount(), Store.InUseOf(Person), Store.InUseOf(Crate)));
    }
}
