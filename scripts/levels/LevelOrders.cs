using System.Globalization;
using BrixEngine;

namespace BrixGame;

/// <summary>What a developer can tell a level: a closed table of words, each with what it does with the rest of the line.</summary>
internal sealed class LevelOrders
{
    private const string Blow = "Strike";

    private static readonly MaterialEffectInfo ice = new() { name = "Ice", shaderName = "sf/role-Glaze" };

    private static readonly Dictionary<string, EShadowType> shadows = new()
    {
        ["none"] = EShadowType.E_None,
        ["fake"] = EShadowType.E_FakeShadow,
        ["real"] = EShadowType.E_RealShadow,
        ["planar"] = EShadowType.E_PlanarShadow,
    };

    private readonly Dictionary<string, Action<string>> words;

    public LevelOrders(Hero hero, Crowd crowd) => words = new()
    {
        ["crowd"] = count => crowd.Gather(Number(count)),
        ["shadow"] = kind => hero.Actor?.ShadowType = shadows.GetValueOrDefault(kind),
        ["outline"] = state => hero.Actor?.ActorOutlineSwtich(state != "off"),
        ["ice"] = state => Freeze(hero.Actor, state != "off"),
        ["face"] = index => hero.Actor?.SetFace(Number(index)),
        ["clip"] = name => hero.Actor?.CrossFade(name, 0.15f),
        ["stats"] = state => RuntimeStatsShower.startShowStatsFlag = state != "off",
        ["strike"] = _ => hero.Actor?.PlayBlend(Blow),
    };

    public void Obey(string line)
    {
        var parts = line.Trim().Split(' ', 2, StringSplitOptions.TrimEntries);
        if (words.TryGetValue(parts[0], out var order))
            order(parts.Length > 1 ? parts[1] : "");
        else
            Events.UITips.ShowTextTipsinCenter.SafeInvoke($"A level knows {string.Join(", ", words.Keys)}.");
    }

    private static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static void Freeze(IBrixActorEntity? actor, bool isFrozen)
    {
        if (isFrozen)
            actor?.ReplaceShader(ice);
        else
            actor?.StopShader(ice.name, destory: true);
    }
}
