using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>
/// Carries the small widgets that float over the farm: badges, rewards, names. Others hand them in and free them
/// through <see cref="Functions.UI"/>, while the panel is shown.
/// </summary>
[UILogicHandler("UI-HeadUIPanel")]
public sealed class HeadUIContainerPanel : UILogicBase
{
    [UIController(ID = "PanelNode")] private readonly GameUIContainer headContainer = null!;
    [UIController(ID = "PoolContainer")] private readonly GameUIContainer poolContainer = null!;

    private readonly List<HeadUIContainer> containers = [];
    private readonly Dictionary<long, HeadUIInfoEntry> headUIMapping = [];
    private readonly Dictionary<Type, HeadUIPool> pools = [];

    /// <summary>Whether a cut scene plays: nothing floats over that.</summary>
    internal bool IsHidden { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        NeedUpdateByFrame = true;
        AutoDestroy = false;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Functions.UI.ManageHeadUI += ManageHeadUI;
        Functions.UI.ManageHeadUIWorldPosi += ManageHeadUIByVector;
        Functions.UI.FreeHeadUI += FreeHeadUI;
        Functions.UI.GetHeadUI += GetHeadUI;
        Functions.UI.FreeHeadUIComponent += FreeHeadUIComponent;
        Functions.UI.ReleaseAllHeadUI += ReleaseAllHeadUI;
        Functions.UI.HideHeadUI += HideHeadUI;
        Functions.UI.ShowHeadUI += ShowHeadUI;
        ReleaseAllHeadUI();
    }

    public override void OnHide()
    {
        base.OnHide();
        Functions.UI.ManageHeadUI -= ManageHeadUI;
        Functions.UI.ManageHeadUIWorldPosi -= ManageHeadUIByVector;
        Functions.UI.FreeHeadUI -= FreeHeadUI;
        Functions.UI.GetHeadUI -= GetHeadUI;
        Functions.UI.FreeHeadUIComponent -= FreeHeadUIComponent;
        Functions.UI.ReleaseAllHeadUI -= ReleaseAllHeadUI;
        Functions.UI.HideHeadUI -= HideHeadUI;
        Functions.UI.ShowHeadUI -= ShowHeadUI;
    }

    public override void Update()
    {
        foreach (var container in containers)
            container.Update();
    }

    /// <summary>Takes a widget in.</summary>
    /// <exception cref="InvalidOperationException">Its owner has handed it in already.</exception>
    public void ManageHeadUI(HeadUIConfig config)
    {
        var container = Register(config.ActorID, new HeadUIInfoDetail(config), config.HeadLayer);
        if (config.canRayCast)
            container.SetUIGraphicRaycaster();
    }

    /// <summary>Takes in a widget that stands over a fixed point of the world.</summary>
    public void ManageHeadUIByVector(long actorId, Vector3 position, Type type, GameUIComponent widget) =>
        Register(actorId, new HeadUIInfoDetail(new HeadUIConfig { TemplateType = type, UiCommpoent = widget }, position), HeadLayer.Low);

    /// <summary>A widget of the class that was freed before; none when there is none to spare.</summary>
    public GameUIComponent? GetHeadUI(Type type) => GetPool(type).Alloc();

    /// <summary>Takes back all widgets of an owner.</summary>
    public void FreeHeadUI(long actorId) => FreeWhere(actorId, static _ => true);

    public void FreeHeadUIComponent(long actorId, GameUIComponent widget) => FreeWhere(actorId, detail => detail.UIComponent == widget);

    /// <summary>Takes back the owner's widgets of all other classes.</summary>
    public void FreeHeadUIExcludeType(long actorId, Type type) => FreeWhere(actorId, detail => detail.UITemplateType != type);

    /// <summary>Takes back the widgets of all owners, and destroys those that wait for their next use.</summary>
    public void ReleaseAllHeadUI()
    {
        foreach (var actorId in headUIMapping.Keys.Where(static id => id > 0).ToArray())
            FreeHeadUI(actorId);

        foreach (var pool in pools.Values)
            pool.ReleaseAllComponents();
    }

    public void HideHeadUI(long actorId, GameUIComponent widget)
    {
        if (Find(actorId, widget) is not { } detail)
            return;

        (detail.Visible, detail.DontUpdatePos) = (false, true);
        if (widget.CachedVisible)
            widget.Visible = false;
    }

    public void ShowHeadUI(long actorId, GameUIComponent widget)
    {
        if (Find(actorId, widget) is not { } detail)
            return;

        (detail.Visible, detail.DontUpdatePos, detail.IsOut) = (true, false, true);
        detail.Container!.RefreshUIPosition(detail);
    }

    /// <summary>Places a widget at once.</summary>
    public void RefreshUI(long actorId, GameUIComponent widget)
    {
        if (Find(actorId, widget) is { } detail)
            detail.Container!.RefreshUIPosition(detail);
    }

    /// <summary>Places a widget at once, even during a cut scene, and takes it as wanted from now on.</summary>
    public void RefreshUIFinal(long actorId, GameUIComponent widget)
    {
        if (Find(actorId, widget) is not { } detail)
            return;

        detail.IsWaiting = false;
        detail.Container!.RefreshUIPosition(detail);
        detail.Visible = true;
    }

    [ForScripts]
    public void OnStartPlayScenario(int scenarioId) => HideAllHideUI();

    [ForScripts]
    public void OnStartPlayEndScenario(int scenarioId) => ShowAllHideUI();

    public void HideAllHideUI()
    {
        IsHidden = true;
        containers.ForEach(static container => container.HideAllHeadUI());
    }

    public void ShowAllHideUI()
    {
        IsHidden = false;
        containers.ForEach(static container => container.ShowAllHideUI());
    }

    private HeadUIContainer Register(long actorId, HeadUIInfoDetail detail, HeadLayer layer)
    {
        if (!headUIMapping.TryGetValue(actorId, out var entry))
            headUIMapping[actorId] = entry = new HeadUIInfoEntry();

        var container = GetFreeContainer(layer);
        entry.Register(detail, container);
        detail.UIComponent.sceneObject!.SetLayerDeep(LayerDef.UI);
        return container;
    }

    private HeadUIInfoDetail? Find(long actorId, GameUIComponent widget) => headUIMapping.GetValueOrDefault(actorId)?.Find(widget);

    private void FreeWhere(long actorId, Predicate<HeadUIInfoDetail> isMeant)
    {
        if (!headUIMapping.TryGetValue(actorId, out var entry))
            return;

        var freed = entry.DetailList.FindAll(isMeant);
        freed.ForEach(entry.UnRegister);
        if (entry.DetailList.Count == 0)
            headUIMapping.Remove(actorId);

        // Last: a widget that is hidden may call back.
        foreach (var detail in freed)
            GetPool(detail.UITemplateType).Free(detail.UIComponent);
    }

    private HeadUIContainer GetFreeContainer(HeadLayer layer)
    {
        if (containers.Find(container => container.Layer == layer && !container.IsFull) is { } free)
            return free;

        var added = new HeadUIContainer(headContainer.AddChild<GameUIComponent>(), this, layer);
        containers.Add(added);
        return added;
    }

    private HeadUIPool GetPool(Type type)
    {
        if (!pools.TryGetValue(type, out var pool))
            pools[type] = pool = new HeadUIPool(poolContainer.AddChild<GameUIComponent>());

        return pool;
    }
}
