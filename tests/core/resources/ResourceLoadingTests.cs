/*
 * Follows requests for assets, texts, loose files and scenes from the call, through the queue of
 * loaders and the bundles they depend on, to the callback. Tests fill Packaged, call Start and run
 * frames with Frame or Until, since loading moves on with the frames. Callbacks write into the
 * answers list, often through Note, so it shows who was served, in what order and with what. Other
 * tests leave the scene, clean the cache or delete a file in the middle of this. Static settings
 * are put back in finally blocks, because they outlive the test.
 */
using BrixEngine;
using BrixGame;
using Stage;

namespace Tests.Core;

[Collection("stage")]
public class ResourceLoadingTests : ResourceFixture
{
    private readonly List<string> answers = [];

    [Fact]
    public void Copies_of_one_template_arrive_one_a_frame()
    {
        Packaged["farm.bundle"] = TestBundle.Of("hen");
        Start();
        for (var i = 0; i < 3; i++)
            Resources.GetAsset("hen", Note);

        // All three requests wait for one template, yet the frame that brings the first answer may
        // bring just that one. Each further frame adds one more.
        Until(() => answers.Count > 0);
        Assert.Single(answers);
        Frame();
        Assert.Equal(2, answers.Count);
        Frame();
        Assert.Equal(["hen", "hen", "hen"], answers);
        Assert.Equal(3, Scenes.Active.Roots.Count);
    }

    [Fact]
    public void An_instance_that_was_given_back_serves_the_next()
    {
        Packaged["farm.bundle"] = TestBundle.Of("hen");
        Start();
        var hen = Get<SceneObject>("hen");
        Resources.ReleaseAsset("hen", hen);
        Assert.False(hen.ActiveSelf);

        StageObject? next = null;
        // No frame runs before the check: an idle copy is handed out within the call itself, and
        // is switched on again.
        Resources.GetAsset("hen", (_, thing) => next = thing);
        Assert.Same(hen, next);
        Assert.True(hen.ActiveSelf);
    }

    [Fact]
    public void A_shared_template_is_the_same_object_in_the_next_scene()
    {
        Packaged["farm.bundle"] = TestBundle.Of("digits harbour.scene");
        Start();
        var usual = EngineDelegateCore.TemplateUnInstantiateRule;
        // The rule makes the template itself the answer, so the scene change below must neither
        // destroy it nor put another in its place.
        EngineDelegateCore.TemplateUnInstantiateRule = static _ => true;
        try
        {
            var digits = Get<SceneObject>("digits");
            Resources.OnLeaveScene();
            Resources.GetScene("harbour");
            Until(() => Scenes.Active.Name == "harbour");

            Assert.Same(digits, Get<SceneObject>("digits"));
        }
        finally
        {
            EngineDelegateCore.TemplateUnInstantiateRule = usual;
        }
    }

    [Fact]
    public void Who_gets_a_template_may_leave_the_scene_and_those_behind_him_are_forgotten()
    {
        Packaged["farm.bundle"] = TestBundle.Of("gate");
        Start();
        // With two copies a frame, both requests could be served in the same frame. The first
        // callback leaves the scene, and the second request must be dropped even then.
        Resources.MaximalInstantiationPerFrame = 2;
        Resources.GetAsset("gate", (_, _) => Resources.OnLeaveScene());
        Resources.GetAsset("gate", Note);

        Until(() => Scenes.Active.Roots.Count > 0);
        Frame();

        Assert.Empty(answers);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Who_waits_for_a_text_while_the_scene_is_left_is_served_by_the_next_request()
    {
        Packaged["farm.bundle"] = TestBundle.Of("song.txt=la");
        Start();
        Resources.GetString("song.txt", (_, text) => answers.Add($"first {text}"));
        // Unlike a waiting request for an object, the first text callback is kept. It is answered
        // before the second one, when that request brings the text.
        Resources.OnLeaveScene();
        Resources.GetString("song.txt", (_, text) => answers.Add($"second {text}"));

        Until(() => answers.Count > 0);

        Assert.Equal(["first la", "second la"], answers);
    }

    [Fact]
    public void A_bundle_comes_after_all_that_it_needs()
    {
        Packaged["farm.bundle"] = TestBundle.Of("barn", needs: "wood.bundle paint.bundle");
        Packaged["wood.bundle"] = TestBundle.Of("plank.txt=oak", needs: "paint.bundle");
        Packaged["paint.bundle"] = TestBundle.Of("red.txt=red");
        Start();

        Get<SceneObject>("barn");

        // Paint comes first although the farm names it last, because wood needs it too. Wood is
        // next, and the farm can open after both.
        Assert.Equal(["paint.bundle", "wood.bundle", "farm.bundle"], Assets.OpenBundles.Select(bundle => bundle.Name));
        Assert.Equal(["wood.bundle", "farm.bundle"], Cache["paint.bundle"]!.ReferencedBy.Select(user => user.Name));
        Assert.Empty(Problems);
    }

    [Theory]
    [InlineData("farm.bundle")] // itself
    [InlineData("circle.bundle")]
    [InlineData("damaged.bundle")]
    [InlineData("unlisted.bundle")]
    [InlineData("gone.bundle")]
    public void A_dependency_that_cannot_be_had_is_reported_and_holds_up_nothing(string needed)
    {
        Packaged["farm.bundle"] = TestBundle.Of("barn", needs: needed);
        Packaged["circle.bundle"] = TestBundle.Of("wheel", needs: "farm.bundle");
        Packaged["damaged.bundle"] = TestBundle.Of("wreck") with { Bytes = [1, 2, 3] };
        Packaged["gone.bundle"] = TestBundle.Of("ghost");
        Start();
        // Deleted after Start, so the map still lists the bundle and opening it fails. The
        // unlisted case differs in that the map does not know the name at all.
        foreach (var file in Directory.GetFiles(Folders.Packaged, "gone*"))
            File.Delete(file);

        Get<SceneObject>("barn");

        Assert.NotEmpty(Problems);
        // The farm and the circle can be loaded themselves and are left out here. Bundles that
        // could not be had must leave no entry in the cache.
        Assert.All(Cache["farm.bundle"]!.BundleInfo.DependsOn.Where(name => name is not ("farm.bundle" or "circle.bundle")), name => Assert.Null(Cache[name]));
    }

    [Fact]
    public void Who_waits_for_a_damaged_bundle_is_told_that_there_is_nothing()
    {
        // Just the bytes are replaced, so the map still knows both assets and the failure comes
        // when the bundle is opened.
        Packaged["damaged.bundle"] = TestBundle.Of("wreck plank.txt=x") with { Bytes = [1, 2, 3] };
        Start();
        Resources.GetAsset("wreck", Note);
        Resources.GetString("plank.txt", (name, text) => answers.Add($"{name} {text ?? "none"}"));
        Resources.PreloadBundle("plank.txt", (name, bundle) => answers.Add($"{name} {bundle?.Name ?? "none"}"));

        Until(() => answers.Count == 3);
        // PreloadBundle answers with the name of the bundle, not with that of the asset it was
        // asked for. The answers are sorted, as their order is not what is tested.
        Assert.Equal(["damaged.bundle none", "plank.txt none", "wreck none"], answers.Order(StringComparer.Ordinal));

        Resources.GetAsset("unknown", Note);
        Frame();
        // An asset that is in no bundle gets no callback, just a line in the log, unlike one whose
        // bundle is damaged.
        Assert.Equal(3, answers.Count);
        Assert.Contains("can not find asset: unknown", Problems);
    }

    [Fact]
    public void Urgent_bundles_come_first_and_only_two_are_read_at_the_same_time()
    {
        foreach (var name in "abcdef")
            Packaged[$"{name}.bundle"] = TestBundle.Of($"{name}");

        Start();
        foreach (var name in "abcdef")
            Resources.GetAsset($"{name}", Note, name switch { 'e' => LoadPriority.MostPrior, 'f' => LoadPriority.Prior, _ => LoadPriority.Default });

        // Asked for again, it becomes more urgent.
        Resources.GetAsset("d", Note, LoadPriority.HighPrior);
        var most = 0;
        Until(() =>
        {
            // Sampled after each frame. The largest value must be exactly 2, so the loaders do run
            // side by side but not beyond that.
            most = Math.Max(most, Resources.Manager.BrixLoaderMgr.GetDownloadLoaderCount());
            return answers.Count == 7;
        });

        // Seven answers come in all, as d was asked for twice. The first three are e once and d
        // twice: raised to HighPrior, d overtakes f, which has Prior.
        Assert.Equal(["e", "d"], answers.Take(3).Distinct().OrderDescending());
        Assert.Equal(2, most);
    }

    [Fact]
    public void A_withdrawn_request_is_not_answered_and_one_without_a_callback_makes_no_copy()
    {
        Packaged["farm.bundle"] = TestBundle.Of("hen cow");
        Start();
        Resources.GetAsset("hen", Note);
        // This is a new delegate, but two delegates of the same method and object are equal, so it
        // matches the one that was passed to GetAsset.
        Resources.ReleaseAssetCallback("hen", Note);
        Resources.GetAsset("cow", null);

        // The cow's asset shows that the bundle has been read. The frame after it would bring any
        // copy or answer that was still to come.
        Until(() => Cache["farm.bundle"]?["cow"] is { AssetValid: true });
        Frame();

        Assert.Empty(answers);
        Assert.Empty(Scenes.Active.Roots);
    }

    [Theory]
    [InlineData(true, "hen")]
    [InlineData(false, "cow hen")]
    public void A_bundle_that_is_not_opened_from_its_file_is_unpacked_whole(bool fromFile, string unpacked)
    {
        Packaged["farm.bundle"] = TestBundle.Of("hen cow");
        Packaged["gone.bundle"] = TestBundle.Of("ghost");
        Start();
        Resources.UseAssetBundleLoadFromFile = fromFile;
        // The bundle stays in the map while its file is gone, so the ghost must be answered with
        // nothing in both modes.
        File.Delete(Directory.GetFiles(Folders.Packaged, "gone*").Single());
        Resources.GetAsset("ghost", Note);
        Resources.GetAsset("hen", Note);

        Until(() => answers.Count == 2);
        Assert.Equal(["ghost none", "hen"], answers.Order());
        // Opened from its file, a bundle unpacks just the hen that was asked for; otherwise the
        // cow comes along unasked.
        Assert.Equal(unpacked.Split(' '), Cache.Assets.Select(asset => asset.Name).Order());
    }

    [Fact]
    public void A_bundle_whose_file_was_closed_is_opened_again_for_one_that_needs_it()
    {
        Packaged["farm.bundle"] = TestBundle.Of("barn", needs: "wood.bundle");
        Packaged["wood.bundle"] = TestBundle.Of("plank");
        Start();
        Resources.UseAssetBundleLoadFromFile = false;
        Get<SceneObject>("plank");
        Clock.Advance(16);
        // The plank is still held, so its asset stays in use while the clean-up closes the file.
        Resources.ForceGCCache();
        Assert.Empty(Assets.OpenBundles);

        Get<SceneObject>("barn");
        // The barn's bundle needs an open wood.bundle, not merely a cached one, so that is opened
        // again and comes first.
        Assert.Equal(["wood.bundle", "farm.bundle"], Assets.OpenBundles.Select(bundle => bundle.Name));
    }

    [Fact]
    public void A_forced_clean_up_leaves_what_a_loading_bundle_needs()
    {
        Packaged["farm.bundle"] = TestBundle.Of("barn", needs: "wood.bundle");
        Packaged["wood.bundle"] = TestBundle.Of("plank");
        Start();
        Resources.ReleaseAsset("plank", Get<SceneObject>("plank"));
        // Idle for this long, the wood could be dropped by a forced clean-up; what protects it is
        // the barn that is being loaded.
        Clock.Advance(16);

        var isThere = false;
        Resources.GetAsset("barn", (_, _) => isThere = true);
        // One frame gets the loading under way, so that the clean-up falls in the middle of it.
        Frame();
        Resources.ForceGCCache();
        Until(() => isThere);

        Assert.Empty(Problems);
    }

    [Fact]
    public void A_file_that_was_opened_again_as_the_scene_is_left_is_closed()
    {
        Packaged["wood.bundle"] = TestBundle.Of("plank log");
        Start();
        Get<SceneObject>("plank");
        // Closes the file while the plank stays loaded. The log has not been unpacked yet, so the
        // request for it has to open the file again.
        Cache["wood.bundle"]!.ReleaseAssetBundle(force: true);

        Resources.GetAsset("log", null);
        // Waits just until the file is open, so that the scene is left before the request is
        // finished.
        Until(static () => Assets.OpenBundles.Any());
        Resources.OnLeaveScene();

        Assert.Empty(Assets.OpenBundles);
    }

    [Fact]
    public void Requests_for_a_loose_file_share_one_load_and_a_callback_is_called_once()
    {
        Start();
        File.WriteAllText(Path.Combine(Folders.Packaged, "song.txt"), "la");
        Resources.GetBytes("song.txt", (_, bytes) => answers.Add($"{bytes!.Length} bytes"));
        Resources.GetText("song.txt", Hear);
        Resources.GetText("song.txt", Hear);
        // Two kinds of request, for bytes and for text, wait on one loader for the same file.
        Assert.Equal(1, Resources.Manager.BrixLoaderMgr.GetWaitForLoaderCount());

        Until(() => Resources.Manager.BrixLoaderMgr.IsFree);
        // Hear was passed twice, but its delegates are equal and count as one, so "la" appears
        // once. Texts are answered before bytes, whatever was asked for first.
        Assert.Equal(["la", "2 bytes"], answers);

        void Hear(string name, string? text) => answers.Add(text!);
    }

    [Theory]
    [InlineData(PlatFormType.Android, false, false, true)]
    [InlineData(PlatFormType.PcExamine, false, false, false)]
    [InlineData(PlatFormType.PcExamine, true, false, true)]
    [InlineData(PlatFormType.PcExamine, false, true, true)]
    public void Only_the_edition_for_the_desk_reads_a_developers_folder(PlatFormType edition, bool testMobile, bool fromStream, bool isPackaged)
    {
        Start();
        File.WriteAllText(Path.Combine(Folders.Packaged, "song.txt"), "la");
        (GameConfig.PLATFORM_TYPE, EngineDelegateCore.TestMobile) = (edition, testMobile);
        try
        {
            // The file lies in the packaged folder alone. PcExamine looks elsewhere and answers
            // with null, unless testMobile or fromStream sends it there.
            Resources.GetText("song.txt", (_, text) => answers.Add(text ?? "none"), fromStream);
            Until(() => answers.Count > 0);
        }
        finally
        {
            (GameConfig.PLATFORM_TYPE, EngineDelegateCore.TestMobile) = (PlatFormType.Android, false);
        }

        Assert.Equal([isPackaged ? "la" : "none"], answers);
    }

    [Fact]
    public void Texts_are_kept_until_the_scene_is_left()
    {
        Packaged["text.bundle"] = TestBundle.Of("act.json={}");
        Start();
        Resources.GetString("act.json", (_, text) => answers.Add(text!));
        Resources.GetString("act.json", (_, text) => answers.Add(text!));
        Until(() => answers.Count == 2);

        Resources.GetString("act.json", (_, text) => answers.Add(text!));
        // The third answer is there without another frame, because the text was kept from the
        // first load.
        Assert.Equal(["{}", "{}", "{}"], answers);
        // The kept text does not hold on to its asset, so the bundle is free to go.
        Assert.Equal(0, Cache["text.bundle"]!["act.json"]!.Reference);

        Resources.OnLeaveScene();
        Resources.GetString("act.json", (_, text) => answers.Add(text!));
        Until(() => answers.Count == 4);
    }

    [Fact]
    public void The_loading_bar_never_goes_back_and_ends_after_it_is_full()
    {
        Packaged["farm.bundle"] = TestBundle.Of("barn", needs: "wood.bundle", size: 300);
        Packaged["wood.bundle"] = TestBundle.Of("plank", size: 100);
        Start();
        var seen = new List<float>();
        var end = -1;
        Resources.SetProgress(null, ["barn"], seen.Add, () => end = seen.Count);
        Resources.GetAsset("barn", Note);

        Until(() => end >= 0);

        Assert.Equal(seen.Order(), seen);
        Assert.Equal((0, 1), (seen[0], seen[^1]));
        // Progress is weighed by size: with the wood read and the barn not, it stands at 100 of
        // 400.
        Assert.Contains(0.25f, seen);
        // Being full is reported once, although the end is announced separately.
        Assert.Equal(1, seen.Count(part => part == 1));

        Resources.SetProgress(["nothing.bundle"], null, null, () => end = -1);
        Frame();
        Frame();
        // After the first part end was 0 or more, so -1 proves that the second end callback ran. A
        // bundle that does not exist must not keep the bar waiting.
        Assert.Equal(-1, end);
    }

    [Fact]
    public void Each_scene_has_its_own_action_and_the_last_one_asked_for_is_loaded()
    {
        Packaged["farm.bundle"] = TestBundle.Of("farm.scene");
        Packaged["harbour.bundle"] = TestBundle.Of("harbour.scene");
        Packaged["fair.bundle"] = TestBundle.Of("fair.scene");
        Packaged["broken.bundle"] = TestBundle.Of("broken.scene") with { Bytes = [1] };
        Start();
        Resources.GetScene("broken", () => answers.Add("broken"));
        Resources.GetScene("farm", () => answers.Add("farm"));
        Resources.GetAdditiveScene("fair", () => answers.Add("fair"));
        Resources.GetScene("harbour", () => answers.Add("harbour"));
        Resources.GetScene("nowhere", () => answers.Add("nowhere"));

        Until(() => Scenes.Active.Name == "harbour" && !Resources.Manager.IsLoadingScene);

        // The request for the harbour replaces those for the broken scene and the farm, whose
        // actions are dropped. The fair is loaded in addition and keeps its own, and the unknown
        // scene does not displace the harbour.
        Assert.Equal(["fair", "harbour"], answers.Order());
        Assert.True(Cache["harbour.bundle"]!.IsSceneBundle);
        Assert.Contains("can not find scene: nowhere", Problems);
    }

    [Fact]
    public void An_object_that_left_the_scene_while_waiting_can_load_again()
    {
        Packaged["farm.bundle"] = TestBundle.Of("hen");
        Start();
        var animal = new ObjectRes { Name = "hen" };
        animal.Load();
        animal.OnLeaveScene();
        animal.Load();
        Until(() => animal.ResStatus == ResStatus.OK);
        // One more frame lets a late answer to the first Load arrive, which would raise the count
        // to 2.
        Frame();

        Assert.Equal(1, Cache["farm.bundle"]!["hen"]!.Reference);
        Assert.Empty(Problems);

        animal.Destroy();
        Assert.Equal(0, Cache["farm.bundle"]!["hen"]!.Reference);
        // Destroy gives the reference back and is final: a later Load throws.
        Assert.Throws<InvalidOperationException>(animal.Load);
    }

    /// <summary>
    /// A missing thing is written as the name and "none", so that failed answers can be told from
    /// served ones.
    /// </summary>
    private void Note(string name, StageObject? thing) => answers.Add(thing ? name : name + " none");
}
