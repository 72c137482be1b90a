/*
 * Checks the engine as a whole on small test bundles: its start and end, cameras, acts, ground
 * height, entities and logs. Most tests fill Packaged where they need content, call StartEngine
 * and then wait by letting frames pass, because loading answers in a later frame. The first test
 * starts the engine by hand so that it can look at the state before the ready callback.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;
using Utils;

namespace Tests.Core;

[Collection("stage")]
public sealed class EngineRootTests : EngineFixture
{
    [Fact]
    public void The_engine_is_ready_once_and_ends_with_its_object()
    {
        var calls = 0;
        Write(Folders.Packaged, SysConf.BUNDLEMAP_FILE, Packaged);
        var game = new SceneObject("Main");
        Assert.False(BrixRootCore.IsRunning);
        BrixRoot.Start(game, () => calls++, bEditor: false);
        // The engine counts as running straight away, but no frame has passed and the callback has
        // not come.
        Assert.Equal((true, 0L, 0), (BrixRootCore.IsRunning, BrixRootCore.FrameNum, calls));

        Until(() => calls > 0);
        var frame = BrixRootCore.FrameNum;
        Frames(3);
        // Three more frames count as exactly three, and the callback is not repeated.
        Assert.Equal((1, frame + 3), (calls, BrixRootCore.FrameNum));

        StageObject.Destroy(game);
        Assert.False(BrixRootCore.IsRunning);
    }

    [Fact]
    public void A_new_scene_brings_its_camera_and_one_beside_it_does_not()
    {
        Packaged["farm.bundle"] = TestBundle.Of("farm.scene hill.scene cave.scene");
        StartEngine();
        var first = BrixRoot.BrixCamera.Camera;
        var told = new List<Camera>();
        BrixRoot.BrixCamera.OnMainCameraReseted += told.Add;

        Load("hill", SceneLoadMode.Additive);
        // A scene added beside the current one leaves the camera as it is and tells no listener.
        Assert.Equal((first, 0), (BrixRoot.BrixCamera.Camera, told.Count));

        Load("farm", SceneLoadMode.Single);
        // A destroyed stage object converts to false: the old camera went with its scene.
        Assert.False(first);
        Assert.Equal([BrixRoot.BrixCamera.Camera], told);
        Assert.Same(Camera.Main, told[0]);
    }

    [Fact]
    public void An_act_is_loaded_with_the_bundles_that_it_names()
    {
        // The act names its sounds in one string, parted by a comma, and each name has a bundle of
        // its own to be fetched.
        Packaged["acts.bundle"] = TestBundle.Of("""storm.act={"ListComponent":[{"$type":"BrixEngine.Implement.BrixActSound","SoundName":"wave,sail"}]}""");
        Packaged["wave.bundle"] = TestBundle.Of("wave");
        Packaged["sail.bundle"] = TestBundle.Of("sail");
        StartEngine();

        var loaded = new List<string>();
        Resources.PreLoadActAsset("storm.act", loaded.Add);
        // The first request answers later, and the wait below also needs both sound bundles in the
        // cache.
        Assert.Empty(loaded);
        Until(() => loaded.Count == 1 && Cache["wave.bundle"] is not null && Cache["sail.bundle"] is not null);

        // Once loaded, the act is answered within the call, with no frame in between.
        Resources.PreLoadActAsset("storm.act", loaded.Add);
        Assert.Equal(["storm.act", "storm.act"], loaded);

        // An empty name is reported as a problem and gets no answer, so the count stays at 2.
        Resources.PreLoadActAsset("", loaded.Add);
        Assert.Equal((2, "预加载的动作名称为空"), (loaded.Count, Problems[^1]));
    }

    [Fact]
    public void A_point_is_put_onto_the_ground()
    {
        StartEngine();
        var hill = new SceneObject("hill") { Layer = LayerDef.Walk_Surface }.Add<BoxCollider>();
        (hill.Size, hill.Transform.Position) = (new Vector3(10, 1, 10), new Vector3(20, 7, 0));

        // The box is 1 high with its middle at y = 7, so its top is at 7.5. It covers x from 15 to
        // 25; the point at -21 misses it and gets height 0.
        Assert.Equal(new Vector3(21, 7.5f, 3), VectorUtil.PointtoSceneV3(21, 3));
        Assert.Equal(new Vector3(-21, 0, 3), VectorUtil.PointtoSceneV3(-21, 3));
    }

    [Fact]
    public void Each_controller_gets_an_entity_of_its_own()
    {
        StartEngine();
        var (first, second) = (new EntityController(), new EntityController());
        first.CreateEntity();
        second.CreateEntity();

        Assert.NotNull(first.Owner);
        Assert.NotSame(first.Owner, second.Owner);
    }

    [Fact]
    public void Entries_of_the_days_log_follow_each_other_with_their_kinds()
    {
        Directory.CreateDirectory(Folders.Data);
        D.logCallback("no wheat", "at the mill", LogLevel.Warn);
        // The braces must come out as written, not be taken for a format placeholder.
        D.logCallback("no {flour}", "at the bakery", LogLevel.Error);

        // At midnight they are two files.
        var files = Directory.GetFiles(Folders.Data);
        var entries = files.Select(File.ReadAllText).ToList();
        // Month and day are written without a leading zero.
        Assert.All(files, static file => Assert.Matches(@"^log_\d{4}_[1-9]\d?_[1-9]\d?\.log$", Path.GetFileName(file)));
        Assert.Contains(entries, static text => text.Contains(" [Warning ]no wheat\nat the mill\n"));
        Assert.Contains(entries, static text => text.EndsWith(" [Error ]no {flour}\nat the bakery\n", StringComparison.Ordinal));
    }

    [Fact]
    public void Whoever_listens_to_the_channels_hears_level_channel_and_message()
    {
        var channel = new BrixLog("Mill");
        var heard = new List<string>();
        BrixLog.OnLogMsg += heard.Add;
        channel.LogMsg("turning");
        channel.LogException(new TimeoutException("no wind"));
        // The event is static, so the handler has to be removed or it would go on hearing later
        // tests.
        BrixLog.OnLogMsg -= heard.Add;

        // The first line is the time.
        Assert.Equal(
            ["normal:\nMill: turning", "exception:\nMill: type: System.TimeoutException\nmsg: no wind\nstack:\n"],
            heard.Select(static text => text.Split('\n', 2)[1]));
        // Only the exception is also reported as a problem; the plain message is not.
        Assert.Contains("no wind", Assert.Single(Problems));
    }

    private void Load(string scene, SceneLoadMode mode)
    {
        var isThere = false;
        // The handler is added before the scene is asked for, so even a load that ends at once is
        // noticed. It compares names, since other scenes may load meanwhile.
        Scenes.Loaded += (loaded, _) => isThere |= loaded.Name == scene;
        if (mode == SceneLoadMode.Single)
            Resources.GetScene(scene);
        else
            Resources.GetAdditiveScene(scene);

        Until(() => isThere);
    }
}
