/*
 * Sets up the stage on which acts are tested: a green scene with the rig switched on, a loaded
 * hero and a hen. The constructor extends the store's source, so a name goes to the usual source
 * first and then to MakeUp, which reads the game's own files or builds a tiny substitute. A test
 * gets an act through Perform, from steps written by Step, or through Play, from a named file.
 * What acts announce gathers in Events, and problems of the set-up are cleared before a test
 * begins.
 */
using System.Numerics;
using System.Text;
using BrixEngine;
using BrixEngine.Implement;
using Builder;
using Stage;
using Tests.Entities;

namespace Tests.Acts;

/// <summary>A level with a hero under the scene rig and a hen beside her. Acts are the game's own files or a test's; what they name is made up.</summary>
public abstract class ActFixture : WorldFixture
{
    protected const float OneFrame = 1 / 30f;

    protected ActFixture()
    {
        // The former source is kept in a local, since reading Store.Source inside the new one
        // would call itself without end.
        var usual = Store.Source!;
        Store.Source = name => usual(name) ?? MakeUp(name);
        BrixEntityAct.ClearPool();
        Enter("green", static _ => SceneObject.Find("camera")!.Add<LightFaceEffect>());
        Rig.Enabled = true;
        Hero = Actor(new Vector3(0, 1, 0));
        _ = new SceneObject("perch", Hero.GetBindPoint("hat")!.SceneObject);
        World.SetHero(Hero);
        Hen = (Entity)World.AddActor("hen");
        Hen.Position = new Vector3(3, 1, 0);
        Hen.Load();
        // An event without a parameter keeps the space behind its name, so tests expect "hello "
        // and not "hello".
        EngineDelegate.OnActEvent = (_, name, parameter) => Events.Add($"{name} {parameter}");
        Run(0.2f);
        Problems.Clear();
    }

    protected static IBrixCamera Eye => BrixRoot.BrixCamera;

    protected static CameraControl Rig => Eye.GetCameraControl()!;

    protected BrixActorEntity Hero { get; }

    protected Entity Hen { get; }

    protected List<string> Events { get; } = [];

    public override void Dispose()
    {
        // The delegate is static and would otherwise go on feeding this test's list with the
        // events of the next one.
        EngineDelegate.OnActEvent = null;
        base.Dispose();
        BrixEntityAct.ClearPool();
        GC.SuppressFinalize(this);
    }

    /// <summary>A step as its file has it; the keys are written with single quotes.</summary>
    protected static string Step(string kind, string keys = "") =>
        $$"""{ "$type": "BrixEngine.Implement.BrixAct{{kind}}", {{keys.Replace('\'', '"')}} }""";

    protected static Entity[] Made(string template) => [.. World.Container.All.Where(entity => entity.Name == template && !entity.IsDestroyed)];

    protected void AddText(string name, string text) => Store.Add(name, new TextAsset(name, Encoding.UTF8.GetBytes(text)));

    /// <summary>Plays an act of these steps on the hero, at the hen. Its first frame has run.</summary>
    protected BrixEntityAct Perform(params string[] steps)
    {
        var name = $"test-{Guid.NewGuid():N}.act";
        AddText(name, $$"""{ "ListComponent": [{{string.Join(',', steps)}}] }""");
        var act = Play(name);
        Frame();
        return act;
    }

    protected BrixEntityAct Play(string name, float speed = 1)
    {
        // Target and position are set after PlayAct but before the next frame, so steps at time
        // zero find them when that frame runs.
        var act = (BrixEntityAct)Hero.PlayAct(name, speed: speed);
        act.AddTarget(Hen);
        act.TargetPos = new Vector3(0, 1, 4);
        return act;
    }

    /// <summary>
    /// Gives null for a name that fits no case, such as unicorn, so that tests of missing content
    /// still meet a failed load.
    /// </summary>
    private static StageObject? MakeUp(string name)
    {
        var file = Path.Combine(BuildOptions.FindContent(), "acts", name);
        return Path.GetExtension(name) switch
        {
            ".act" or ".xml" when File.Exists(file) => new TextAsset(name, File.ReadAllBytes(file)),
            ".asset" when File.Exists(file) => AssetKinds.Of(name).Read(new AssetFile(name, name, File.ReadAllBytes(file)))(),
            ".wav" or ".mp3" => SoundClip.Decode(Tone(1), "tone.wav"),
            ".png" => new Texture(1, 1, [0, 0, 0, 255], name),
            ".mat" => new Material(StandardMaterials.Lit),
            "" when name == "hen" => Template.Parse("""{ "children": [{ "name": "body", "position": [0, 0.3, 0] }] }""", name),
            "" when name.StartsWith("act-", StringComparison.Ordinal) => Template.Parse("""{ "ParticleSystem": { "Loop": false, "Duration": 0.2, "StartLife": 0.3 } }""", name),
            _ => null,
        };
    }
}
