/*
 * Swaps the actor's shader once, using textures borrowed ahead of time, and takes the effect off
 * at the end if it is still the one in place. The text properties fill the effect's description
 * and make one loan for each texture, which Start or PreLoad then asks for. OnTrigger applies the
 * effect only when actor and textures are ready; otherwise it leaves the step enabled, and
 * OnTextureLoaded tries again. OnDestroy gives the loans back.
 */
using System.Globalization;
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Gives the actor another look for the rest of the act, as soon as its textures are there. It never goes over another effect.</summary>
/// <remarks>Values are written as pairs between commas: <c>"_Color,255|128|0|255,_Rim,0|0|0|0"</c>.</remarks>
[ActTypeName(ActType.ChangeShader), DisplayName("Change the actor's look")]
public sealed class BrixActActorChangeShader : BrixActComponent
{
    private (string Param, string Name, BorrowedAsset<Texture> Loan)[] textureArr = [];
    private MaterialEffectInfo info = new() { name = "冰冻", shaderName = "Brix/Ice" };
    private bool isApplied;

    /// <summary>The effect's name on the actor.</summary>
    public string Name { get => info.name; set => info.name = value; }

    public string ShaderName { get => info.shaderName; set => info.shaderName = value; }

    public string? ReplaceTextures
    {
        get;
        set
        {
            field = value;
            // Pairs keeps the last value of a repeated parameter, so the keys are unique, as
            // ToDictionary in OnTrigger requires.
            textureArr = [.. Pairs(value, static name => name).Select(pair => (pair.Key, pair.Value, new BorrowedAsset<Texture>(OnTextureLoaded, LoadPriority.PostLoad)))];
        }
    }

    /// <summary>Red, green, blue and alpha from 0 to 255.</summary>
    public string? ReplaceColorParam { get; set => (field, info.materialColorParamDic) = (value, Pairs(value, ReadColor)); }

    public string? ReplaceVectorParam { get; set => (field, info.materialVectorParamDic) = (value, Pairs(value, ReadVector)); }

    public string? ReplaceFloatParam { get; set => (field, info.materialFloatParamDic) = (value, Pairs(value, ReadNumber)); }

    public override ActType ActType => ActType.ChangeShader;

    /// <summary>
    /// Also true with no textures at all, so a step that changes only colours need not wait.
    /// </summary>
    private bool texReady => Array.TrueForAll(textureArr, static texture => texture.Loan.Asset);

    /// <summary>The textures were given back at the last end.</summary>
    public override void Start()
    {
        base.Start();
        PreLoad();
    }

    public override void PreLoad()
    {
        foreach (var (_, name, loan) in textureArr)
            loan.Ask(name);
    }

    public override void GetResAsset(HashSet<string> assets) => assets.UnionWith(textureArr.Select(static texture => texture.Name));

    public override void OnDestroy()
    {
        base.OnDestroy();
        foreach (var (_, _, loan) in textureArr)
            loan.GiveBack();
    }

    protected override void OnTrigger()
    {
        // Returning with Enable still on is what lets a later call try again.
        if (Entity.ResStatus != ResStatus.OK || !texReady || !Entity.IsOriginalShader())
            return;

        // Switched off before the shader is looked up, so a missing one is reported once and not
        // tried again.
        Enable = false;
        if (Shader.Find(ShaderName) is null)
        {
            Complain($"there is no shader \"{ShaderName}\"");
            return;
        }

        // Filled only now, because the loans have no assets to hand over until loading is done.
        info.materialTextureParamDic = textureArr.ToDictionary(static texture => texture.Param, static texture => texture.Loan.Asset);
        Entity.ReplaceShader(info);
        isApplied = true;
    }

    protected override void OnEnd()
    {
        // Another effect may have replaced this one since; the shader's name is compared so that
        // it is left alone.
        if (isApplied && !Entity.IsOriginalShader() && Entity.CurShaderName() == ShaderName)
            Entity.StopShader(Name, destory: true);

        isApplied = false;
        info.materialTextureParamDic = null;
    }

    /// <summary>An odd last part counts for nothing.</summary>
    private static Dictionary<string, T> Pairs<T>(string? text, Func<string, T> read)
    {
        // "_Color,255|128|0|255,_Rim" yields only _Color; null or empty text splits into a single
        // part and yields no pairs.
        var pairs = new Dictionary<string, T>();
        var parts = (text ?? "").Split(',');
        for (var i = 0; i + 1 < parts.Length; i += 2)
            pairs[parts[i]] = read(parts[i + 1]);

        return pairs;
    }

    private static float ReadNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// Parts after the fourth are ignored; fewer than four throw.
    /// </summary>
    private static Vector4 ReadVector(string text) => text.Split('|') is [var x, var y, var z, var w, ..]
        ? new Vector4(ReadNumber(x), ReadNumber(y), ReadNumber(z), ReadNumber(w))
        : throw new FormatException($"\"{text}\" is not four numbers");

    private static Color ReadColor(string text)
    {
        // 255|128|0|255 becomes about 1, 0.5, 0, 1.
        var shares = ReadVector(text) / 255;
        return new Color(shares.X, shares.Y, shares.Z, shares.W);
    }

    private void OnTextureLoaded()
    {
        // Before the trigger there is nothing to do yet, and once applied Enable is off. With
        // several textures, texReady holds the effect back until the last has come.
        if (hasTriggered && Enable)
            OnTrigger();
    }
}
