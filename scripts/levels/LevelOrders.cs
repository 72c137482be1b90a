using System.Globalization;
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>What a developer can tell a level: a closed table of words, each with what it does with the rest of the line.</summary>
internal sealed class LevelOrders
{
    private const string Blow = "Strike";
    private const float MarkSeconds = 3;

    private static readonly MaterialEffectInfo ice = new() { name = "Ice", shaderName = "sf/role-Glaze" };

    private static readonly Dictionary<string, EShadowType> shadows = new()
    {
        ["none"] = EShadowType.E_None,
        ["fake"] = EShadowType.E_FakeShadow,
        ["real"] = EShadowType.E_RealShadow,
        ["planar"] = EShadowType.E_PlanarShadow,
    };

    private readonly Dictionary<string, Action<string>> words;

    public LevelOrders(Hero hero, Crowd crowd, Tumblers tumblers, Troupe troupe, Moods moods) => words = new()
    {
        ["crowd"] = count => crowd.Gather(Number(count)),
        ["friends"] = count => tumblers.Gather(Number(count), hero.Actor),
        ["push"] = _ => tumblers.PushOver(hero.Actor),
        ["marks"] = _ => Mark(hero.Actor),
        ["shadow"] = kind => hero.Actor?.ShadowType = shadows.GetValueOrDefault(kind),
        ["outline"] = state => hero.Actor?.ActorOutlineSwtich(state != "off"),
        ["ice"] = state => Freeze(hero.Actor, state != "off"),
        ["face"] = index => hero.Actor?.SetFace(Number(index)),
        ["clip"] = name => hero.Actor?.CrossFade(name, 0.15f),
        ["stats"] = state => RuntimeStatsShower.startShowStatsFlag = state != "off",
        ["strike"] = _ => hero.Actor?.PlayBlend(Blow),
        ["act"] = name => troupe.Perform(hero.Actor, name),
        ["chorus"] = crowd.Perform,
        ["machine"] = name => troupe.Release(hero.Actor, name),
        ["quality"] = moods.SetQuality,
        ["hour"] = moods.SetHour,
        ["fade"] = state => moods.Fade(state != "off"),
        ["flash"] = state => Moods.Lightning(state != "off"),
        ["camera"] = CameraHand.Obey,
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

    /// <summary>Shows for a moment how large somebody is, how far he reaches and where he is heading.</summary>
    private static void Mark(IBrixActorEntity? actor)
    {
        if (actor is null || IndicatorRender.Insctance is not { } marks)
            return;

        var feet = actor.Position + Vector3.UnitY * 0.05f;
        Vector3[] floor = [feet + new Vector3(-0.4f, 0, -0.4f), feet + new Vector3(0.4f, 0, -0.4f), feet + new Vector3(0.4f, 0, 0.4f), feet + new Vector3(-0.4f, 0, 0.4f)];
        marks.DrawBound([.. floor, .. floor.Select(corner => corner + Vector3.UnitY * 1.9f)], Color.White, MarkSeconds);
        marks.DrawCircle(feet, 1.2f, new Color(1, 0.85f, 0.3f, 1), MarkSeconds);
        marks.DrawLine(feet, feet + actor.Orientation * 2, new Color(0.85f, 0.33f, 0.25f, 1), MarkSeconds);
    }

    private static void Freeze(IBrixActorEntity? actor, bool isFrozen)
    {
        if (isFrozen)
            actor?.ReplaceShader(ice);
        else
            actor?.StopShader(ice.name, destory: true);
    }
}
