using System.Globalization;
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>What a developer can tell a level: the console's words, each with its help and what it does with the rest of the line.</summary>
internal static class LevelOrders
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

    public static void AddAll(Hero hero, Crowd crowd, Tumblers tumblers, Troupe troupe, Moods moods)
    {
        Add("act NAME", "The hero plays an act:\\n\\npumpkin, feeding, fanfare, storm, cheer\\n\\nWithout a name she stops.", name => troupe.Perform(hero.Actor, name));
        Add("machine NAME", "Sets a hen down who lives by a state machine:\\n\\nhen-day", name => troupe.Release(hero.Actor, name));
        Add("camera MODE", "In meadow and yard: normal, follow, drag, scroll.\\n\\nIn the maze: auto, focus, rail.\\n\\nintro flies in.", CameraHand.Obey);
        Add("crowd COUNT", "So many villagers hurry about; at most 200.", count => crowd.Gather(Number(count)));
        Add("chorus ACT", "The crowd stands still and plays an act:\\n\\ncheer", crowd.Perform);
        Add("friends COUNT", "So many people stand around the hero and watch her; at most 10.", count => tumblers.Gather(Number(count), hero.Actor));
        Add("push", "Pushes the friends over. Where there is none, one comes for it.", _ => tumblers.PushOver(hero.Actor));
        Add("do OPERATION", Exhibits.Help, Exhibits.Obey);
        Add("trip STATE", "on lets the friends stumble, off lets them get up.", state => tumblers.Trip(state != "off"), isRare: true);

        Add("strike", "The hero strikes, whatever her legs do.", _ => hero.Actor?.PlayBlend(Blow), isRare: true);
        Add("clip NAME", "The hero plays a clip:\\n\\nStand, Run, Strike, Wave", name => hero.Actor?.CrossFade(name, 0.15f), isRare: true);
        Add("face INDEX", "Gives the hero another face, counted from 0.", index => hero.Actor?.SetFace(Number(index)), isRare: true);
        Add("marks", "Shows the hero's size, reach and direction for a moment.", _ => Mark(hero.Actor), isRare: true);

        var skies = new Skies();
        Add("weather KIND", $"The kinds add up, until it is clear:\\n\\n{skies.Kinds}", skies.Obey, GmCategory.Picture);
        Add("hour HOUR", "Sets the clock: 19.5 is half past seven in the evening.", moods.SetHour, GmCategory.Picture);
        Add("quality LEVEL", "How finely the level is drawn:\\n\\nlow, mid, high", moods.SetQuality, GmCategory.Picture);
        Add("fade STATE", "on lets the hero fade away, off brings her back.", state => moods.Fade(state != "off"), GmCategory.Picture, isRare: true);
        Add("flash STATE", "Sheet lightning over the meadow: on or off.", state => Moods.Lightning(state != "off"), GmCategory.Picture, isRare: true);
        Add(
            "shadow KIND",
            $"The hero's shadow:\\n\\n{string.Join(", ", shadows.Keys)}",
            kind => hero.Actor?.ShadowType = shadows.GetValueOrDefault(kind),
            GmCategory.Picture,
            isRare: true);
        Add("outline STATE", "A line around the hero: on or off.", state => hero.Actor?.ActorOutlineSwtich(state != "off"), GmCategory.Picture, isRare: true);
        Add("ice STATE", "The hero turns to ice: on or off.", state => Freeze(hero.Actor, state != "off"), GmCategory.Picture, isRare: true);
        Add("stats STATE", "The meadow's figures of its frames: on or off.", state => RuntimeStatsShower.startShowStatsFlag = state != "off", GmCategory.Picture, isRare: true);
    }

    /// <summary>Makes a word of the console, which is obeyed only in a level.</summary>
    private static void Add(string template, string help, Action<string> order, GmCategory category = GmCategory.Level, bool isRare = false)
    {
        GmWords.Add(template, help, Obey, category, isRare);

        void Obey(string rest)
        {
            if (SceneStaticData.MainCamera)
                Events.UITips.ShowTextTipsinCenter.SafeInvoke("This word needs a level.");
            else
                order(rest);
        }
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
