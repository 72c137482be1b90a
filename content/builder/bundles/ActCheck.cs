/*
 * Checks acts and state machines without changing them, and puts what it finds into the shared
 * Problems. Run chooses by extension: an act is parsed into a DataNode and handed to ActFile.Read
 * in small pieces, a machine goes through MachineReader whole. The assets that either one names
 * are looked up in the AssetIndex, so the index has to be complete before Run is called.
 */
using System.Reflection;
using System.Text;
using System.Xml;
using BrixEngine.Implement;
using Stage;
using Tessel;

namespace Builder.Bundles;

/// <summary>Reads acts and state machines as the game will, and tells of everything that it would refuse or pass over.</summary>
internal sealed class ActCheck
{
    public const string Act = ".act";
    public const string Machine = ".xml";

    private const string Steps = nameof(ActFile.ListComponent);
    private const string TypeKey = "$type";

    private readonly Problems problems;
    private readonly AssetIndex index;

    /// <summary>
    /// Runs once, before the first instance is made, so the types are registered ahead of the first
    /// ActFile.Read here.
    /// </summary>
    static ActCheck()
    {
        JsonUtil.InitJson();
        ActFile.RegisterTypes();
    }

    /// <param name="index">With all assets in it.</param>
    public ActCheck(AssetIndex index, Problems problems) => (this.index, this.problems) = (index, problems);

    public void Run(SourceFile file)
    {
        if (file.Extension == Act)
            CheckAct(DataNode.Parse(file.Bytes, file.Place));
        else
            CheckMachine(file);
    }

    private static bool IsSteps(string key) => key.Equals(Steps, StringComparison.OrdinalIgnoreCase);

    /// <summary>Each option and each step is read alone, so that a fault is told with its own line.</summary>
    private void CheckAct(DataNode act)
    {
        if (act.Kind != DataKind.Record)
            problems.Add($"{act.Place}: an act is a record");

        CheckKeys(act, typeof(ActFile));
        foreach (var (key, value) in act.Members)
        {
            // Only a list under the steps key is taken apart. Anything else, even another value
            // under that key, is wrapped as an act with one member.
            if (IsSteps(key) && value.Kind == DataKind.List)
                value.Items.ForEach(CheckStep);
            else
                Read($"{{\"{key}\": {value}}}", value);
        }
    }

    private void CheckStep(DataNode source)
    {
        // The step is wrapped as {"ListComponent": [step]}. Unless exactly one step comes out that
        // is not null, the checks below have no object to ask; Read has passed on its faults by
        // then.
        if (Read($"{{\"{Steps}\": [{source}]}}", source).ListComponent is not [{ } step])
            return;

        CheckKeys(source, step.GetType());
        // A set, so that an asset which the step names twice is looked up and reported once.
        var assets = new HashSet<string>();
        step.GetNamedAssets(assets);
        foreach (var asset in assets)
            index.Resolve(new AssetReference(asset, KindOf(step), source.Place));

        if (step is BrixActActorChangeShader { ShaderName: var shader } && Shader.Find(shader ?? "") is null)
            problems.Add($"{source.Place}: there is no shader \"{shader}\"");
    }

    /// <summary>What the step can use of all that it names.</summary>
    private static Type KindOf(BrixActComponent step) => step switch
    {
        BrixActSound => typeof(SoundClip),
        BrixActActorChangeShader => typeof(Texture),
        BrixActLinkEffectToTarget or BrixActMotionShadow => typeof(Material),
        BrixActCameraCurve => typeof(DataAsset),
        _ => typeof(Template),
    };

    private ActFile Read(string text, DataNode source)
    {
        var faults = new List<string>();
        var read = ActFile.Read(text, faults);
        faults.ForEach(fault => problems.Add($"{source.Place}: {fault}"));
        return read;
    }

    private void CheckKeys(DataNode source, Type type)
    {
        foreach (var (key, value) in source.Members)
        {
            // Case does not count, so "speed" finds a public property or field Speed; a method of
            // that name would not do.
            if (key != TypeKey && type.GetMember(key, MemberTypes.Property | MemberTypes.Field, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase) is [])
                problems.Add($"{value.Place}: {type.Name} has no value \"{key}\"");
        }
    }

    private void CheckMachine(SourceFile file)
    {
        var reader = new MachineReader(null);
        try
        {
            reader.Read(file.Name, Encoding.UTF8.GetString(file.Bytes));
        }
        catch (XmlException e)
        {
            // Without a known position the exception's line is 0, which becomes 1. What the reader
            // had gathered until then is still reported below.
            problems.Add($"{file.Place}:{Math.Max(1, e.LineNumber)}: {e.Message}");
        }

        reader.Flaws.ForEach(flaw => problems.Add($"{file.Place}:{flaw.Line}: {flaw.Reason}"));
        reader.Assets.ForEach(asset => index.Resolve(new AssetReference(asset.Name, typeof(Template), $"{file.Place}:{asset.Line}")));
    }
}
