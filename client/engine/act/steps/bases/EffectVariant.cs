namespace BrixEngine.Implement;

/// <summary>Chooses between an effect and its lighter variant, whose name ends in "_low".</summary>
internal sealed class EffectVariant
{
    private string? effectLow;

    /// <summary>Whether there is a lighter one is looked up once.</summary>
    public string Of(string name, BrixEntityAct act)
    {
        if (string.IsNullOrEmpty(name) || (BrixRoot.BrixQualityMgr.EffectQuality != QualityType.Low && !act.ForceLowQuality))
            return name;

        if (effectLow is null)
        {
            var low = Path.GetFileNameWithoutExtension(name) + "_low" + Path.GetExtension(name);
            effectLow = BrixRootCore.ResMgr.GetBundleName(low).Length > 0 ? low : name;
        }

        return effectLow;
    }
}
