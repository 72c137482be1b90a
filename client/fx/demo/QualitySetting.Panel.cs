/*
 * Draws the panel and carries out its buttons in the same pass: each Button call shows one button
 * and tells whether it was pressed, and the caller acts at once. OnGui stores the gui and resets
 * column and row, which the helpers then share, so they work only when called from it. The
 * machine's text, the FPS button and the hide button come first; the two columns of switches
 * follow only while mShow is set.
 */
using System.Globalization;
using BrixEngine;
using Stage;

namespace BrixGame;

public sealed partial class QualitySetting
{
    /// <summary>
    /// The first column fills up to 14 of the 15 rows. Two columns of a tenth each cover the left
    /// fifth of the screen, which PlayerControl keeps free of clicks by its PanelShare; change them
    /// together.
    /// </summary>
    private const int Rows = 15, Columns = 10;

    private static readonly Color ink = new(0.55f, 0, 0), paper = new(1, 0.98f, 0.92f, 0.94f);

    /// <summary>Labels with their states, put together once.</summary>
    private readonly Dictionary<(string Label, string State), string> labels = [];
    private Gui gui = null!;
    private int column, row;
    private bool mShow;
    private bool showeffect = true, showPlayer = true, showScene = true, showSceneEff = true;
    /// <summary>
    /// No real rate is negative, so the first pass always writes the text.
    /// </summary>
    private float writtenFps = -1;
    private string str = "";

    protected override void OnGui(Gui gui)
    {
        // The font is 10 on a screen 480 wide, and stays at 14 from 672 upwards.
        var size = Screen.Size;
        (this.gui, gui.Color, gui.Ground, gui.FontSize) = (gui, ink, paper, Math.Clamp(size.X / 48, 9, 14));
        gui.Button(new Rect(0.65f * size.X, 0, 0.35f * size.X, 0.4f * size.Y), infoStr);

        if (writtenFps != mFps.currFPS)
            (writtenFps, str) = (mFps.currFPS, "FPS:" + mFps.currFPS.ToString("F2", CultureInfo.InvariantCulture));

        (column, row) = (0, 0);
        // The FPS text is itself the button that opens and closes the panel.
        mShow ^= Button(str);
        HideButton();
        if (!mShow)
            return;

        QualityButtons();
        (column, row) = (1, 0);
        CameraButtons();
    }

    private void QualityButtons()
    {
        LevelButton("High", TerrainXQualityLevel.High);
        LevelButton("Mid", TerrainXQualityLevel.Mid);
        LevelButton("Low", TerrainXQualityLevel.Low);
        if (Toggle("lfe ", mLfe.LightEffectEnable))
            mLfe.LightEffectEnable = !mLfe.LightEffectEnable;

        if (Toggle("lfe Bloom ", mLfe.GlowEnable))
            mLfe.GlowEnable = !mLfe.GlowEnable;

        if (Button("Add 10 player"))
            AddPlayers();

        LayerButton("Effect ", LayerDef.Effect, ref showeffect);
        LayerButton("Default ", LayerDef.Default, ref showPlayer);
        LayerButton("SceneObj ", LayerDef.SceneObj, ref showScene);
        LayerButton("SceneEffect ", LayerDef.SceneEffect, ref showSceneEff);
        EffectButton("LutGrade ", tl);
        EffectButton("Fast Bloom ", bo);
    }

    private void CameraButtons()
    {
        // The right side is read before anything is assigned, so fte gets the old state of cc and
        // just one of the two is on afterwards.
        if (Button("cam ", cc.Enabled ? "cc" : "ft"))
            (cc.Enabled, fte.Enabled, fte.target) = (!cc.Enabled, cc.Enabled, cc.LookAt?.SceneObject);

        EffectButton("shaft ", ss);
        HideButton();
        EffectButton("mb ", mb);
        if (w)
        {
            // Swaps 0 and 1; a value between is mirrored, as 0.3 to 0.7.
            if (Button("Rain "))
                w!.rainIntensity = 1 - w.rainIntensity;

            Button("-12Hour ");
        }

        EffectButton("ContrastVignette ", GetxxComponent<ContrastVignette>());
        EffectButton("GradientRamp ", GetxxComponent<GradientRamp>());
    }

    private void HideButton()
    {
        // An empty list, or a first entry that is null or destroyed, shows no button and takes up
        // no row. The first entry alone gives the label.
        if (mHideObjs is not [{ IsDestroyed: false } first, ..] || !Button("hideObjs ", first.ActiveSelf ? "show" : "hide"))
            return;

        // Each object flips its own state, so a mixed group stays mixed.
        foreach (var thing in mHideObjs)
            thing?.SetActive(!thing.ActiveSelf);
    }

    private void LevelButton(string label, TerrainXQualityLevel level)
    {
        if (Button(label))
            mLfe.SetQualityLevel(level, ELodProj.KESTREL);
    }

    private void LayerButton(string label, int layer, ref bool isShown)
    {
        if (!Toggle(label, isShown))
            return;

        isShown = !isShown;
        // Sets or clears the one bit of this layer and leaves the others. isShown is the panel's
        // own record, not read back from the mask.
        mCacheCam.CullingMask = isShown ? mCacheCam.CullingMask | 1 << layer : mCacheCam.CullingMask & ~(1 << layer);
    }

    private void EffectButton(string label, Component? effect)
    {
        // A missing effect takes up no row, so the buttons below move up.
        if (effect && Toggle(label, effect!.Enabled))
            effect.Enabled = !effect.Enabled;
    }

    private bool Toggle(string label, bool isOn) => Button(label, isOn ? "On" : "Off");

    private bool Button(string label, string state) => Button(labels.TryGetValue((label, state), out var text) ? text : labels[(label, state)] = label + state);

    /// <summary>Shows a button in the next row of the column.</summary>
    private bool Button(string label)
    {
        var (width, height) = (Screen.Size.X / Columns, Screen.Size.Y / Rows);
        // On 1280 by 720 the third button of column 1 lies at (128, 96) and is 128 by 48.
        return gui.Button(new Rect(column * width, row++ * height, width, height), label);
    }
}
