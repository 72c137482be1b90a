using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Builder;
using Builder.Levels;
using Builder.Models;
using Stage;
using Tests.Core;
using Tests.UI;

namespace Tests.Entities;

/// <summary>The engine with its scene, the game's own person, a few props, and assets that come as late as a test wants.</summary>
public abstract class WorldFixture : EngineFixture
{
    protected const string Person = "person", Crate = "crate", Sparks = "sparks";

    private static readonly string people = Path.Combine(BuildOptions.FindContent(), "people");
    private static readonly Lazy<byte[]> person = new(() => ModelCompiler.Compile(File.ReadAllText(Path.Combine(people, "person.model")), "person.model"));

    protected WorldFixture()
    {
        ComponentTypes.Register(typeof(BrixRoot).Assembly);
        BuiltContent.LoadShaders();
        StartEngine();
        Store = SlowResources.Install();
        Store.Source = Make;
    }

    protected SlowResources Store { get; }

    protected static BrixGameScene World => BrixRoot.SceneImp;

    protected static int EntityCount => World.Container.GetEntityCount();

    public override void Dispose()
    {
        base.Dispose();
        BrixRootCore.ResMgr = null!;
        GC.SuppressFinalize(this);
    }

    protected static Entity Loaded(string template)
    {
        var entity = (Entity)World.AddEntity(template);
        entity.Load();
        return entity;
    }

    protected static BrixActorEntity Actor(Vector3 place = default, bool findsWays = false)
    {
        var actor = (BrixActorEntity)World.AddActor(Person);
        (actor.StandAnimation, actor.MoveAnimation, actor.MoveSpeed) = ("Stand", "Run", 4);
        (actor.Position, actor.ClientDetour, actor.AniCullingType) = (place, findsWays, AnimationCullingType.AlwaysAnimate);
        actor.Load();
        return actor;
    }

    /// <summary>The clips that play, without the actor's name.</summary>
    protected static string[] Playing(Entity actor) => [.. actor.Animation!.States.Where(state => state.Enabled).Select(state => state.Name.Split('_')[^1])];

    /// <summary>The height of the hillside: one above the sea at z = 0, and rising by a quarter.</summary>
    protected static float Hill(float z) => 1 + z / 4;

    protected static Vector3 OnHill(float x, float z) => new(x, Hill(z), z);

    /// <summary>A slab to walk on, whose top has its middle at the place.</summary>
    protected static void AddFloor(Vector3 middle, float size, float tilt = 0)
    {
        var floor = new SceneObject("floor") { Layer = LayerDef.Walk_Surface }.Add<BoxCollider>();
        (floor.Size, floor.Center) = (new Vector3(size, 0.2f, size), new Vector3(0, -0.1f, 0));
        (floor.Transform.Position, floor.Transform.Euler) = (middle, new Vector3(-tilt, 0, 0));
    }

    /// <summary>Path data for the hillside: 20 by 20 units, with a wall from x = 4 to 16 at z = 10.</summary>
    protected static TextAsset HillNavmesh() => new("navmesh", NavMeshFile.Write(new NavMeshCutter(place => Hill(place.Y))
        .Cut([(Area.Box(Vector2.Zero, new Vector2(20)), 1)], [Area.Box(new Vector2(4, 10), new Vector2(16, 11))], radius: 0, span: 20)));

    /// <summary>Stands in for the loader: a scene of that name has come, with a camera that looks along z.</summary>
    protected static void Enter(string name, Action<SceneObject>? furnish = null)
    {
        var scene = Scenes.Open(name, SceneLoadMode.Single);
        var terrain = new SceneObject("terrain");
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.Transform.Position, camera.Transform.Euler) = (new Vector3(10, 20, -10), new Vector3(45, 0, 0));
        camera.SceneObject.Add<CameraControl>().Enabled = false;
        furnish?.Invoke(terrain);
        Scenes.TellLoaded(scene, SceneLoadMode.Single);
    }

    protected void EnterHillside()
    {
        Store.Add("navmesh_hill.bytes", HillNavmesh());
        World.LoadScene("hill", withDetour: true, clearRes: true);
        Enter("hill");
        AddFloor(OnHill(10, 10), 24, tilt: float.RadiansToDegrees(MathF.Atan(0.25f)));
    }

    protected override void Frame()
    {
        // The engine's start runs frames before there is a store.
        Store?.NextFrame();
        base.Frame();
    }

    protected void Run(float seconds, Action? eachFrame = null)
    {
        for (var end = Clock.Seconds + seconds - 1e-4; Clock.Seconds < end;)
        {
            Frame();
            eachFrame?.Invoke();
        }
    }

    private static StageObject? Make(string name) => name switch
    {
        Person => MakePerson(),
        "person_Wave.anim" => AnimationClip.Read(CompileWave(), "person_Wave"),
        Sparks => Template.Parse("""{ "ParticleSystem": { "Rate": 30 } }""", name),
        Crate => Template.Parse("""
            {
              "layer": "SceneObj", "MeshRenderer": true, "BoxCollider": true, "Body": { "Mass": 8 },
              "children": [{ "name": "lid", "position": [0, 1, 0], "MeshRenderer": true }, { "name": "glow", "layer": "Effect", "ParticleSystem": true }]
            }
            """, name),
        _ => null,
    };

    private static byte[] CompileWave()
    {
        var shelf = new ModelShelf([new SourceFile("people", "people/person.model", Path.Combine(people, "person.model"))]);
        return ClipCompiler.Compile(File.ReadAllText(Path.Combine(people, "person_Wave.anim")), "person_Wave.anim", shelf);
    }

    private static SceneObject MakePerson()
    {
        var figure = new SceneObject(Person, active: false);
        figure.KeepAcrossScenes();
        Model.Read(person.Value, Person).AddTo(figure);
        return figure;
    }
}
