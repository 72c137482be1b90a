/*
 * Fills the developer's console with the words that act on a level. AddAll ties each word to the
 * object that carries it out, and Add wraps the order in a check that a level is there. Two
 * further wrappers serve the words that need them: WithHero supplies the present hero, and
 * WithFile lets an order run only if its asset exists. What fails a check is answered with a
 * remark, and the order does not run.
 */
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

    /// <summary>
    /// Freeze uses the same object both ways: the effect is put on with it and taken off by its
    /// name.
    /// </summary>
    private static readonly MaterialEffectInfo ice = new() { name = "Ice", shaderName = "sf/role-Glaze" };

    /// <summary>In the order of <see cref="EShadowType"/>.</summary>
    private static readonly string[] shadows = ["none", "fake", "real", "planar"];

    /// <summary>
    /// The five objects are captured by the orders and used whenever a word is typed, so they must
    /// outlive the single level.
    /// </summary>
    public static void AddAll(Hero hero, Crowd crowd, Tumblers tumblers, Troupe troupe, Moods moods)
    {
        Add("act NAME", "The hero plays an act:\\n\\npumpkin, feeding, fanfare, storm, cheer\\n\\nWithout a name she stops.", WithHero(Perform));
        Add("machine NAME", "Sets a hen down who lives by a state machine:\\n\\nhen-day", WithHero(Release));
        Add("camera MODE", "In meadow and yard: normal, follow, drag, scroll.\\n\\nIn the maze: auto, focus, rail.\\n\\nintro flies into the meadow.", CameraHand.Obey);
        // A count that cannot be read becomes 0, so the word alone sends everybody home.
        Add("crowd COUNT", "So many villagers hurry about; at most 200.", count => crowd.Gather(Number(count)));
        Add("chorus ACT", "The crowd stands still and plays an act:\\n\\ncheer", name => WithFile(name + ".act", crowd.Perform));
        Add("friends COUNT", "So many people stand around the hero and watch her; at most 10.", WithHero((actor, count) => tumblers.Gather(Number(count), actor)));
        Add("push", "Pushes the friends over. Where there is none, one comes for it.", WithHero((actor, _) => tumblers.PushOver(actor)));
        Add("do OPERATION", Exhibits.Help, Exhibits.Obey);
        // Only "off" in exactly this spelling switches off; anything else, even nothing, means on.
        // The other words that compare with "off" do the same.
        Add("trip STATE", "on lets the friends stumble, off lets them get up.", state => tumblers.Trip(state != "off"), isRare: true);

        Add("strike", "The hero strikes, whatever her legs do.", WithHero(static (actor, _) => actor.PlayBlend(Blow)), isRare: true);
        Add("clip NAME", "The hero plays a clip:\\n\\nStand, Run, Strike, Wave", WithHero(static (actor, name) => actor.CrossFade(name, 0.15f)), isRare: true);
        Add("face INDEX", "Gives the hero another face, counted from 0.", WithHero(static (actor, index) => actor.SetFace(Number(index))), isRare: true);
        Add("marks", "Shows the hero's size, reach and direction for a moment.", WithHero(static (actor, _) => Mark(actor)), isRare: true);

        // One instance is kept by the order, so what it remembers lasts from one "weather" to the
        // next.
        var skies = new Skies();
        Add("weather KIND", $"The kinds add up, until it is clear:\\n\\n{skies.Kinds}", skies.Obey, GmCategory.Picture);
        Add("hour HOUR", "Sets the clock: 19.5 is half past seven in the evening.", moods.SetHour, GmCategory.Picture);
        Add("quality LEVEL", "How finely the level is drawn:\\n\\nlow, mid, high", moods.SetQuality, GmCategory.Picture);
        Add("fade STATE", "on lets the hero fade away, off brings her back.", WithHero(Fade), GmCategory.Picture, isRare: true);
        Add("flash STATE", "Sheet lightning over the meadow: on or off.", state => Moods.Lightning(state != "off"), GmCategory.Picture, isRare: true);
        Add("shadow KIND", $"The hero's shadow:\\n\\n{string.Join(", ", shadows)}", WithHero(Shade), GmCategory.Picture, isRare: true);
        Add("outline STATE", "A line around the hero: on or off.", WithHero(Outline), GmCategory.Picture, isRare: true);
        Add("ice STATE", "The hero turns to ice: on or off.", WithHero(Freeze), GmCategory.Picture, isRare: true);
        Add("stats STATE", "The meadow's figures of its frames: on or off.", state => RuntimeStatsShower.startShowStatsFlag = state != "off", GmCategory.Picture, isRare: true);

        // The actor is read when the word is typed, not when it is registered: Hero makes a new
        // one for a level and drops it on leaving. In a level that brings its own hero there is
        // none, hence the remark.
        Action<string> WithHero(Action<IBrixActorEntity, string> order) => rest =>
        {
            if (hero.Actor is { } actor)
                order(actor, rest);
            else
                Remarks.Say("This word needs meadow or maze.");
        };

        void Release(IBrixActorEntity actor, string name) => WithFile(name + ".xml", file => troupe.Release(actor, file));

        void Perform(IBrixActorEntity actor, string name)
        {
            // Asked before the ending is added, or an empty name would be looked for as ".act".
            if (name.Length == 0)
                actor.StopAct();
            else
                WithFile(name + ".act", file => troupe.Perform(actor, file));
        }
    }

    /// <summary>Makes a word of the console, which is obeyed only in a level.</summary>
    private static void Add(string template, string help, Action<string> order, GmCategory category = GmCategory.Level, bool isRare = false)
    {
        // The console gets the local Obey, not the order itself, so the check for a level is made
        // anew each time.
        GmWords.Add(template, help, Obey, category, isRare);

        void Obey(string rest)
        {
            // A main camera in SceneStaticData means that no level is being played.
            if (SceneStaticData.MainCamera)
                Remarks.Say("This word needs a level.");
            else
                order(rest);
        }
    }

    /// <summary>
    /// The name must come with its ending: "act cheer" arrives here as "cheer.act".
    /// </summary>
    private static void WithFile(string file, Action<string> use)
    {
        if (BrixRootCore.ResMgr.HasAsset(file))
            use(file);
        else
            Remarks.Say($"There is no \"{file}\".");
    }

    /// <summary>
    /// Text that is no whole number, or one too large for an int, gives 0: "ten" and "2.5" both do.
    /// "-3" stays -3, so limits are up to the receiver; Crowd.Gather clamps it to 0.
    /// </summary>
    private static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Shows for a moment how large somebody is, how far he reaches and where he is heading.</summary>
    private static void Mark(IBrixActorEntity actor)
    {
        if (IndicatorRender.Insctance is not { } marks)
        {
            Remarks.NoSuchThing();
            return;
        }

        // Slightly raised, so that the marks do not lie in the ground itself.
        var feet = actor.Position + Vector3.UnitY * 0.05f;
        Vector3[] floor = [feet + new Vector3(-0.4f, 0, -0.4f), feet + new Vector3(0.4f, 0, -0.4f), feet + new Vector3(0.4f, 0, 0.4f), feet + new Vector3(-0.4f, 0, 0.4f)];
        // The four floor corners in their order round the square, then the same four 1.9 higher: a
        // box 0.8 wide. Its size and the circle's are fixed here, not measured from the actor, and
        // the box does not turn with her.
        marks.DrawBound([.. floor, .. floor.Select(corner => corner + Vector3.UnitY * 1.9f)], Color.White, MarkSeconds);
        marks.DrawCircle(feet, 1.2f, new Color(1, 0.85f, 0.3f, 1), MarkSeconds);
        marks.DrawLine(feet, feet + actor.Orientation * 2, new Color(0.85f, 0.33f, 0.25f, 1), MarkSeconds);
    }

    private static void Fade(IBrixActorEntity actor, string state)
    {
        // Without a figure there is nothing to fade. The component is added at the first call and
        // reused afterwards.
        if (actor.SceneObject?.GetOrAdd<AlphaControl>() is not { } fade)
            return;

        fade.mFadeSpeed = 2.5f;
        // The state names the fading, not the hero: "on" leads to 0, which is unseen, and "off" to
        // 1.
        fade.Alpha = state == "off" ? 1 : 0;
    }

    private static void Shade(IBrixActorEntity actor, string kind)
    {
        // The place in the list is cast to the enum, so "real", at 2, becomes the shadow type of
        // value 2. A negative place leaves the shadow as it is.
        if (Remarks.Choose(kind, shadows) is >= 0 and var place)
            actor.ShadowType = (EShadowType)place;
    }

    private static void Outline(IBrixActorEntity actor, string state) => actor.ActorOutlineSwtich(state != "off");

    private static void Freeze(IBrixActorEntity actor, string state)
    {
        if (state == "off")
            actor.StopShader(ice.name, destory: true);
        else
            actor.ReplaceShader(ice);
    }
}
