/*
 * Runs the debugging aids in a stage, frame by frame: the frame counter, the box drawn from lines
 * and the display of a freshly built login panel. Each test puts the tool on a scene object, lets
 * frames pass and looks at what the scene then holds. Ticker lets a test run code inside a frame's
 * update.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Stage;
using Utils;

namespace Tests.Core;

[Collection("stage")]
public sealed class DebugToolTests : StageFixture
{
    [Fact]
    public void Frames_are_counted_once_a_second()
    {
        Time.TargetFrameRate = 60;
        new SceneObject("counter").Add<DebugScreen>();
        // At 60 frames a second, 62 frames last just over one second, enough for one count to end.
        Frames(62);
        Assert.InRange(DebugScreen.mLastFps, 60, 61);
        Time.TargetFrameRate = 20;
        // 41 frames at 20 a second last 2.05 seconds, so a count begun at the old rate can end and
        // one at the new rate can follow.
        Frames(41);
        Assert.InRange(DebugScreen.mLastFps, 20, 21);
    }

    [Fact]
    public void A_box_is_seen_for_one_frame_by_its_twelve_edges()
    {
        new SceneObject("clock").Add<Ticker>().Tick = () =>
            SysUtil.DrawDebugDimension(new Vector3(2, 4, 6), MathUtil.BoundOriginType.BOT_BOTTOM_CENTER, new Vector3(10, 0, 0), Color.White);
        Frames();
        var lines = SceneObject.FindAll<LineRenderer>();
        Assert.Equal(12, lines.Count);
        Assert.Equal(4 * (2 + 4 + 6), lines.Sum(static line => Vector3.Distance(line.Points[0], line.Points[1])), 0.001f);
        // The position is the middle of the bottom face, so a box of 2 by 4 by 6 at x = 10 reaches
        // from (9, 0, -3) to (11, 4, 3).
        Assert.Contains(new Vector3(9, 0, -3), lines.SelectMany(static line => line.Points));

        Frames();
        Assert.Empty(SceneObject.FindAll<LineRenderer>());
    }

    [Fact]
    public void A_freshly_built_login_panel_is_shown_for_two_seconds()
    {
        // The panel's bundle lies in bin/res, two levels above the packaged folder, and DebugMain
        // has to find it from there.
        var (usual, root) = (Folders.Packaged, Directory.CreateTempSubdirectory("farm-debug-"));
        Folders.Packaged = root.CreateSubdirectory("out/packaged").FullName;
        File.WriteAllBytes(Path.Combine(root.CreateSubdirectory("bin/res").FullName, "LoginPanel.assetbundle"), new Content.BundleFile().With("LoginPanel.template", "{}").ToBytes());
        try
        {
            new SceneObject("debug").Add<DebugMain>();
            // Loading takes no fixed number of frames, so each poll runs one more, for up to a
            // minute of real time.
            Assert.True(SpinWait.SpinUntil(IsShownAfterAFrame, TimeSpan.FromSeconds(60)));

            var since = Time.Now;
            for (var frame = 0; frame < 100 && IsShownAfterAFrame(); frame++)
                Assert.InRange(Time.Now - since, 0, 2.1);
            Assert.InRange(Time.Now - since, 1.9, 2.2);
        }
        finally
        {
            Folders.Packaged = usual;
            root.Delete(recursive: true);
        }

        // Asking has a side effect: it lets one frame pass, which is what moves both loops above
        // forward.
        bool IsShownAfterAFrame()
        {
            Frames();
            return SceneObject.FindAll<Transform>().Exists(static thing => thing.Name.StartsWith("LoginPanel", StringComparison.Ordinal));
        }
    }

    private sealed class Ticker : Behaviour
    {
        public Action? Tick { get; set; }

        protected internal override void OnUpdate()
        {
            Tick?.Invoke();
            // Cleared after one call, so the box is drawn in a single frame and its disappearance
            // can be seen in the next.
            Tick = null;
        }
    }
}
