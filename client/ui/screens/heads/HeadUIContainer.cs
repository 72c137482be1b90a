using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A canvas for a handful of head widgets: when one moves, only these are drawn anew.</summary>
internal sealed class HeadUIContainer
{
    public const int MaximumHeadUIInOneContainer = 30;

    /// <summary>Units in front of the camera beyond which a widget is not shown.</summary>
    private const float G_ShowNameDistance = 135;

    private readonly List<HeadUIInfoDetail> managedUI = new(MaximumHeadUIInOneContainer);
    private readonly GameUIComponent ui;
    private readonly HeadUIContainerPanel panel;

    public HeadUIContainer(GameUIComponent ui, HeadUIContainerPanel panel, HeadLayer layer)
    {
        (this.ui, this.panel, Layer) = (ui, panel, layer);
        var canvas = ui.sceneObject!.GetOrAdd<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, (int)layer);
    }

    public HeadLayer Layer { get; }

    public bool IsFull => managedUI.Count >= MaximumHeadUIInOneContainer;

    public void RegisterHeadUI(HeadUIInfoDetail detail)
    {
        managedUI.Add(detail);
        detail.Container = this;

        var rect = detail.UIComponent.sceneObject!.UseRect();
        rect.SetParent(ui.sceneObject!.Transform, keepWorld: false);
        rect.LocalScale = Vector3.One;
        // Places on the screen count from its lower left corner.
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        rect.AnchoredPosition3D = Vector3.Zero;

        if (panel.IsHidden)
            KeepWaiting(detail);
        else if (detail.DontUpdatePos)
            RefreshUIPosition(detail);
        if (detail.CheckScale)
            SetScale(detail, GetScale(isFirst: true));
    }

    public void UnRegisterHeadUI(HeadUIInfoDetail detail)
    {
        managedUI.Remove(detail);
        detail.Container = null;
    }

    /// <summary>Lets the widgets take touches.</summary>
    public void SetUIGraphicRaycaster() => ui.sceneObject!.GetOrAdd<Raycaster>();

    /// <summary>Moves the widgets to where their objects are seen.</summary>
    public void Update()
    {
        if (!SceneStaticData.MainCamera)
            return;

        // Asked once for all, and only if one of them wants to know.
        float? scale = null;
        foreach (var detail in managedUI)
        {
            if (!detail.Visible)
                continue;

            // Its owner knows nothing of the cut scene, and may have shown it since.
            if (detail is { IsWaiting: true, Target: not null })
            {
                Show(detail, false);
                continue;
            }

            if (detail.CheckScale)
                SetScale(detail, scale ??= GetScale(isFirst: false));
            if (!detail.DontUpdatePos)
                Follow(detail);
        }
    }

    public void HideAllHeadUI() => managedUI.ForEach(KeepWaiting);

    /// <summary>Shows the widgets again that their owners want to be seen.</summary>
    public void ShowAllHideUI()
    {
        foreach (var detail in managedUI)
        {
            detail.IsWaiting = false;
            RefreshUIPosition(detail);
        }
    }

    /// <summary>Places a widget at once, also one that does not follow its object, and shows it if its place is on the screen.</summary>
    public void RefreshUIPosition(HeadUIInfoDetail detail)
    {
        if (!detail.Visible || detail.IsWaiting)
            return;

        if (detail.Target is not { } target || !SceneStaticData.MainCamera)
        {
            // What has no object stands where it was put.
            Show(detail, true);
            return;
        }

        var place = Project(target, out var isInFront);
        if (!isInFront && !detail.DontUpdatePos)
        {
            Show(detail, false);
            return;
        }

        detail.UIComponent.Widget!.AnchoredPosition3D = place;
        Show(detail, detail.DontUpdatePos || IsPositionInScreen(place, detail.borderRect));
    }

    private static void KeepWaiting(HeadUIInfoDetail detail)
    {
        detail.IsWaiting = true;
        Show(detail, false);
    }

    /// <summary>The size of a widget for the camera's zoom; 0 when everything is too small for it.</summary>
    private static float GetScale(bool isFirst)
    {
        var size = Events.Game.GetMainCameraOrthSize.SafeInvoke(isFirst);
        var scale = size > 0 ? 1 - 0.12f * (size - 2) : 1;
        return scale < 0.25f ? 0 : scale;
    }

    private static void SetScale(HeadUIInfoDetail detail, float scale) => detail.UIComponent.SetScale(new Vector3(scale));

    /// <summary>Takes a widget out of sight, or lets it back. One that its owner has hidden stays so.</summary>
    private static void Show(HeadUIInfoDetail detail, bool visible)
    {
        if (visible ? !detail.IsOut : !detail.UIComponent.CachedVisible)
            return;

        detail.IsOut = !visible;
        detail.UIComponent.Visible = visible;
    }

    private void Follow(HeadUIInfoDetail detail)
    {
        if (detail.Target is not { } target)
            return;

        var place = Project(target, out var isInFront);
        if (!isInFront)
        {
            Show(detail, false);
            return;
        }

        // Badges that stand still cost nothing, nor do moves that nobody sees.
        var rect = detail.UIComponent.Widget!;
        var isSeen = IsPositionInScreen(place, detail.borderRect);
        if (isSeen && (detail.IsOut || Vector3.DistanceSquared(rect.AnchoredPosition3D, place) > 1))
            rect.AnchoredPosition3D = place;

        Show(detail, isSeen);
    }

    /// <summary>The place on the canvas at which a point of the world is seen.</summary>
    private Vector3 Project(Vector3 target, out bool isInFront)
    {
        var screen = SceneStaticData.MainCamera!.WorldToScreen(target);
        isInFront = screen.Z is >= 0 and <= G_ShowNameDistance;
        return new Vector3(screen.X, screen.Y, 0) / panel.Canvas!.ScaleFactor;
    }

    private bool IsPositionInScreen(Vector3 place, Rect borderRect)
    {
        var (size, border) = (panel.Transform!.Size, borderRect.Size / 2);
        return place.X >= -border.X && place.X < size.X + border.X && place.Y >= -border.Y && place.Y < size.Y + border.Y;
    }
}
