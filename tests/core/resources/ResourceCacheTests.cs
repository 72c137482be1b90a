/*
 * Checks how the bundle cache frees memory and what holds a bundle in it: references,
 * dependencies, priorities, scenes and recent use. A typical test fills Packaged, calls Start to
 * write the bundles and bring up the manager, requests and releases assets, and then cleans up
 * with TryGCCache or ForceGCCache. Time is moved by hand through Clock, and a bundle released a
 * moment ago survives a clean-up, so the advances before one matter. The static
 * TemplateUnInstantiateRule decides whether a user gets the template or a copy; tests that set it
 * put null back.
 */
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Core;

[Collection("stage")]
public class ResourceCacheTests : ResourceFixture
{
    private const int Megabyte = 1024 * 1024;

    [Fact]
    public void A_full_cache_lets_go_of_what_was_not_used_for_longest()
    {
        for (var i = 0; i < 20; i++)
            Packaged[$"b{i}.bundle"] = TestBundle.Of($"thing{i}", size: Megabyte);

        Start();
        // Room enough, until all is there.
        Resources.SetPreferedCacheSize(64 * Megabyte);
        for (var i = 0; i < 20; i++)
        {
            // Released at once, so nothing holds the bundles. The clock step after it gives each
            // one a different time of last use, which fixes the order in which they may go.
            Resources.ReleaseAsset($"thing{i}", Get<SceneObject>($"thing{i}"));
            Clock.Advance(1);
        }

        // Back in use, and used again.
        var kept = Get<SceneObject>("thing0");
        Resources.ReleaseAsset("thing1", Get<SceneObject>("thing1"));
        Assert.Equal(20 * Megabyte, Resources.GetCurrentCacheSize());

        Resources.SetPreferedCacheSize(16 * Megabyte);
        Clock.Advance(16);
        Resources.ReleaseAsset("thing2", Get<SceneObject>("thing2"));
        Resources.TryGCCache();

        // Going over 16 MB brings the cache down to 12, not just to the limit. The eight bundles
        // unused for longest, 3 to 10, go: 0 is in use, and 1 and 2 were used again later.
        Assert.Equal(12 * Megabyte, Resources.GetCurrentCacheSize());
        Assert.Equal([0, 1, 2, 11, 12, 13, 14, 15, 16, 17, 18, 19], Enumerable.Range(0, 20).Where(i => Cache[$"b{i}.bundle"] is not null));

        Resources.ForceGCCache();
        // What remains is bundle 0, which is in use, and bundle 2, which was released at this same
        // clock time. Bundle 1, unused for 16, goes now.
        Assert.Equal(2, Resources.GetCacheCount());
        Assert.True(kept);
    }

    [Fact]
    public void Ten_thousand_random_requests_leave_every_count_where_it_was()
    {
        string[] names = ["hen", "cow", "pig", "sheep", "note.txt"];
        Packaged["farm.bundle"] = TestBundle.Of("hen cow note.txt=x", needs: "more.bundle");
        Packaged["more.bundle"] = TestBundle.Of("pig sheep");
        Start();
        // A frame comes after 20 steps, with at most one request a step, so 50 copies a frame keep
        // the answers from piling up.
        Resources.MaximalInstantiationPerFrame = 50;

        // The fixed seed gives the same row of random numbers in each run.
        var random = new Random(5);
        var held = new List<(string Name, StageObject Thing)>();
        int asked = 0, answered = 0;
        for (var i = 0; i < 10_000; i++)
        {
            if (held.Count > 0 && random.Next(2) == 0)
            {
                var (name, thing) = held[random.Next(held.Count)];
                // The same text object can be held several times. This takes out one of the equal
                // entries, so that every answer is given back exactly once.
                held.Remove((name, thing));
                // Some users destroy what they should give back.
                if (thing is SceneObject && random.Next(10) == 0)
                    StageObject.Destroy(thing);
                else
                    Resources.ReleaseAsset(name, thing);
            }
            else
            {
                asked++;
                Resources.GetAsset(names[random.Next(names.Length)], (name, thing) =>
                {
                    answered++;
                    held.Add((name, thing!));
                });
            }

            if (i % 20 == 0)
                Frame();
        }

        // An answer that came after the loop below would never be released and would spoil the
        // counts.
        Until(() => answered == asked);
        foreach (var (name, thing) in held)
            Resources.ReleaseAsset(name, thing);

        // Copies that were destroyed instead of given back must be off the count as well.
        Assert.All(names, name => Assert.Equal(0, Cache[Resources.GetBundleName(name)]![name]!.Reference));
        Clock.Advance(20);
        Resources.ForceGCCache();
        Frame();
        // No live object at all means that the idle copies kept for reuse went along with their
        // bundles.
        Assert.Equal((0, 0), (Resources.GetCacheCount(), SceneObject.LiveCount));
        Assert.Empty(Assets.OpenBundles);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Memory_is_level_after_ten_scene_changes_and_what_stays_open_keeps_its_assets()
    {
        Packaged["ui.bundle"] = TestBundle.Of("panel", size: 4 * Megabyte, needs: "icons.bundle");
        Packaged["icons.bundle"] = TestBundle.Of("icon", size: 4 * Megabyte);
        for (var i = 0; i < 10; i++)
        {
            Packaged[$"scene{i}.bundle"] = TestBundle.Of($"scene{i}.scene", size: 4 * Megabyte, needs: $"props{i}.bundle");
            Packaged[$"props{i}.bundle"] = TestBundle.Of($"prop{i}", size: 4 * Megabyte);
        }

        Start();
        var panel = Get<SceneObject>("panel");
        // The panel lives through all scene changes, so its bundle and the icons it needs must
        // stay.
        panel.KeepAcrossScenes();
        var levels = new List<int>();
        for (var i = 0; i < 10; i++)
        {
            Resources.OnLeaveScene();
            Resources.GetScene($"scene{i}");
            Until(() => Scenes.Active.Name == $"scene{i}" && !Resources.Manager.IsLoadingScene);
            Get<SceneObject>($"prop{i}");
            // The prop is requested twice and not given back; leaving the scene has to drop both
            // references, or the level would climb by 8 MB a scene.
            Get<SceneObject>($"prop{i}");
            levels.Add(Resources.GetCurrentCacheSize());
        }

        // The first scenes may still fill the cache; from the fourth on the size must stand still.
        Assert.Equal(levels[3], levels[^1]);
        // The bound of 24 MB is 8 for the panel and its icons plus 8 for each of two scenes.
        Assert.InRange(levels.Max(), 1, 24 * Megabyte);
        Assert.NotNull(Cache["ui.bundle"]);
        Assert.NotNull(Cache["icons.bundle"]);
        Assert.DoesNotContain(Problems, line => line.Contains("Cannot find"));
    }

    [Fact]
    public void A_shared_object_goes_with_its_bundle()
    {
        Packaged["farm.bundle"] = TestBundle.Of("digits");
        Start();
        // With this rule the user holds the template itself and not a copy, which is why the
        // object is destroyed when the bundle goes.
        EngineDelegateCore.TemplateUnInstantiateRule = static _ => true;
        var digits = Get<SceneObject>("digits");
        EngineDelegateCore.TemplateUnInstantiateRule = null;

        Resources.ReleaseAsset("digits", digits);
        Clock.Advance(16);
        Resources.ForceGCCache();

        Assert.Null(Cache["farm.bundle"]);
        Assert.True(digits.IsDestroyed);
    }

    [Fact]
    public void A_registered_object_is_served_like_a_loaded_one()
    {
        Start();
        var loading = new SceneObject("UI-Loading");
        Resources.RegisterAsset("UI-Loading", loading);

        var copy = Get<SceneObject>("UI-Loading");
        Assert.NotSame(loading, copy);

        EngineDelegateCore.TemplateUnInstantiateRule = thing => thing.Name == "Font";
        Resources.RegisterAsset("Font", new SceneObject("Font"));
        // The rule names Font, so both requests return the registered object, whereas UI-Loading
        // above was copied.
        Assert.Same(Get<SceneObject>("Font"), Get<SceneObject>("Font"));
        EngineDelegateCore.TemplateUnInstantiateRule = null;
    }

    [Fact]
    public void The_report_of_the_cache_begins_with_the_largest_and_names_who_needs_what()
    {
        Packaged["ui_shop.bundle"] = TestBundle.Of("shop", needs: "ui_atlas.bundle", size: Megabyte / 2);
        Packaged["ui_atlas.bundle"] = TestBundle.Of("icon", size: 2 * Megabyte);
        Start();
        Get<SceneObject>("shop");

        var lines = Cache.DumpCacheInfo().Single().Split('\n', StringSplitOptions.RemoveEmptyEntries);

        // The total is 2 + 0.5 MB. Neither bundle can be released: the shop is in use, and the
        // shop needs the atlas.
        Assert.Equal(["Current Cache:2.5MB", "Cached Bundles: 2", "CanReleaseCount:0"], lines[..3]);
        Assert.StartsWith("1 AssetBundle:ui_atlas.bundle Size:2MB", lines[3]);
        // Users of a bundle are listed below it with their own size. The last line adds up the
        // bundles that share the part of the name before the underscore.
        Assert.Equal(["    -ui_shop.bundle  0.5MB", " Name:ui Size:2.5MB Count:2"], [lines[4], lines[^1]]);
    }

    [Fact]
    public void An_asset_that_is_in_use_outlives_its_removal()
    {
        Packaged["farm.bundle"] = TestBundle.Of("hen.txt=cluck");
        Start();
        var hen = Get<TextAsset>("hen.txt");

        Resources.RemoveAsset("hen.txt", true, true);
        // The frames give a delayed removal time to happen before the text is looked at.
        Frames(2);

        Assert.True(hen);
        Assert.Equal("cluck", Get<TextAsset>("hen.txt").Text);
    }

    [Fact]
    public void What_an_asset_needs_can_be_loaded_ahead_without_the_asset()
    {
        Packaged["shop.bundle"] = TestBundle.Of("shop", needs: "atlas.bundle");
        Packaged["atlas.bundle"] = TestBundle.Of("icon");
        Start();

        Resources.Manager.AssetBundleGroup.EnsureDependencies("shop");
        // The wait ends on the needed bundle; the shop's own bundle must not have come along with
        // it.
        Until(() => Cache["atlas.bundle"] is not null);

        Assert.Null(Cache["shop.bundle"]);
    }

    [Fact]
    public void What_an_asset_needs_can_be_loaded_without_it()
    {
        // There is no gone.bundle in the map. Neither this nor the unknown asset "unicorn" below
        // may log a problem or keep feed.bundle from loading.
        Packaged["farm.bundle"] = TestBundle.Of("hen", needs: "gone.bundle feed.bundle");
        Packaged["feed.bundle"] = TestBundle.Of("corn");
        Start();

        Resources.EnsureDependencies("unicorn");
        Resources.EnsureDependencies("hen");
        Until(() => Resources.Manager.IsResCached("corn"));

        Assert.False(Resources.IsBundleCached("farm.bundle"));
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_bundle_that_is_to_be_kept_or_that_a_scene_needs_outlasts_the_others()
    {
        string[] names = ["hen", "cow", "pig"];
        foreach (var name in names)
            Packaged[name + ".bundle"] = TestBundle.Of(name);

        Packaged["sty.bundle"] = TestBundle.Of("sty.scene", needs: "pig.bundle");
        Start();
        // Passing the object also gives it back, as the count of 0 at the end shows. Its priority
        // alone then keeps the hen.
        Resources.SetAssetReleasePriority("hen", (int)ReleasePriority.SaveAsset, Get<SceneObject>("hen"));
        Resources.ReleaseAsset("cow", Get<SceneObject>("cow"));
        Resources.ReleaseAsset("pig", Get<SceneObject>("pig"));
        // Marks the bundles that the scene needs without loading the scene. The pig has no user
        // left and stays for this reason; the cow has no such hold and goes.
        Cache.CacheSceneBundleDependency(Resources.Manager.GetBundle("sty.bundle")!);

        Clock.Advance(20);
        Resources.ForceGCCache();

        Assert.Equal(["hen", "pig"], names.Where(name => Resources.IsBundleCached(name + ".bundle")));
        Assert.Equal(0, Cache["hen.bundle"]!["hen"]!.Reference);
    }
}
