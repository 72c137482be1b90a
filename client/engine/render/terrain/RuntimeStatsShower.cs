/*
 * Estimates what the picture of the camera on the same object costs. Once a second the renderers
 * of all scenes are gathered into a list; each update sorts those in view into static batches and
 * moving ones, and the GUI pass prints the totals. Without a camera the figures stay at zero, but
 * the line is still drawn.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Beside a camera: a line at the top of the screen that estimates what its picture costs. Draw calls, materials, moving renderers, all renderers.</summary>
public sealed class RuntimeStatsShower : GuiBehaviour
{
    public const int GreenMaxValue = 90;
    public const int YellowMaxValue = 150;
    public const int OrangeMaxValue = 200;

    private const float SearchInterval = 1;

    private static readonly Vector2 NativeResolution = new(960, 640);

    private readonly List<Renderer> mRenderers = [];
    private readonly HashSet<string> materials = [];

    /// <summary>What never moves costs one call for each material and lightmap.</summary>
    private readonly HashSet<(string Material, int Lightmap)> mStaticBatchDic = [];
    private Camera? mTargetCam;
    private int mDrawcall;
    private int mDynamicRenderCount;
    private int mRenderCount;
    private float mScaleFactor;
    /// <summary>
    /// The figures that the line was last built from; null at first, so the first pass builds it
    /// even when all are zero.
    /// </summary>
    private (int, int, int, int)? written;
    private string line = "";

    [ForScripts]
    public static bool startShowStatsFlag { get; set; } = true;

    public void FindRenderers()
    {
        mRenderers.Clear();
        for (var i = 0; i < Scenes.All.Count; i++)
        {
            var roots = Scenes.All[i].Roots;
            for (var k = 0; k < roots.Count; k++)
                roots[k].GetAllInChildren(mRenderers);
        }
    }

    protected override void OnStart()
    {
        mTargetCam = Get<Camera>();
        FindRenderers();
        // Walking every scene is too much for each frame, so a new renderer can go uncounted for
        // up to a second.
        CallLater(FindRenderers, SearchInterval, SearchInterval);
    }

    protected override void OnUpdate()
    {
        if (!startShowStatsFlag || !mTargetCam)
            return;

        (mRenderCount, mDynamicRenderCount) = (0, 0);
        materials.Clear();
        mStaticBatchDic.Clear();
        var view = mTargetCam!.Frustum;
        foreach (var renderer in mRenderers)
        {
            if (renderer.IsActive && renderer.SharedMaterial is { IsDestroyed: false } material && view.Overlaps(renderer.Bounds))
                Count(renderer, material.Name);
        }

        // Ten static renderers that share a material and a lightmap, with three moving ones, make
        // 1 + 3 = 4.
        mDrawcall = mStaticBatchDic.Count + mDynamicRenderCount;
    }

    protected override void OnGui(Gui gui)
    {
        if (!startShowStatsFlag)
            return;

        var figures = (mDrawcall, materials.Count, mDynamicRenderCount, mRenderCount);
        if (figures != written)
            (written, line) = (figures, $"Stats :[ {mDrawcall} - {materials.Count} - {mDynamicRenderCount} - {mRenderCount} ]");

        // The limits are inclusive: 90 is still green, 91 yellow, 201 red.
        gui.Color = mDrawcall switch
        {
            <= GreenMaxValue => new Color(0, 1, 0),
            <= YellowMaxValue => new Color(1, 1, 0),
            <= OrangeMaxValue => new Color(0.7f, 0.4f, 0),
            _ => new Color(1, 0, 0),
        };
        // Only the width sets the scale: 1920 pixels give 2, so a font of 36 and a box of 600 by
        // 60 that starts at x = 660.
        mScaleFactor = Screen.Size.X / NativeResolution.X;
        (gui.TextAlignment, gui.FontSize) = (Alignment.MiddleCenter, mScaleFactor * 18);
        var size = new Vector2(300, 30) * mScaleFactor;
        gui.TextArea(new Rect(new Vector2((Screen.Size.X - size.X) / 2, 10), size), line);
        gui.Color = Color.White;
    }

    private void Count(Renderer renderer, string material)
    {
        mRenderCount++;
        // Told apart by name, so different materials of the same name count once.
        materials.Add(material);
        if (renderer.IsPartOfStaticBatch)
            mStaticBatchDic.Add((material, renderer.LightmapIndex));
        else
            mDynamicRenderCount++;
    }
}
