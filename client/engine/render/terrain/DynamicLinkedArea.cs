using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A part of a level that is a scene of its own: there while the hero is within a box, and unloaded some time after he has left.</summary>
public sealed class DynamicLinkedArea : Behaviour
{
    private const float SetUpDelay = 1;

    private static Action? _onDynamicLoaded;
    private static Action? _onAdditiveLevelLoaded;
    private static Action<string, Action>? _loadAdditiveScene;
    private static Action<string>? _unLoadAdditiveScene;

    public Transform? Hero;

    /// <summary>The name of the part's scene, and of its root object.</summary>
    public string templateName = "";

    /// <summary>The middle of the box.</summary>
    public Vector3 judgePos;

    /// <summary>From the middle of the box to its sides; the height does not count.</summary>
    public Vector3 judgeSize;

    public Vector3 localPos;
    public Vector3 localScale;
    public Quaternion localQua;

    /// <summary>Seconds.</summary>
    public float UnLoadTime = 10;

    private bool _isVisible;
    private bool isAskedFor;
    private SceneObject? _template;
    private float _minAreaX, _minAreaZ, _maxAreaX, _maxAreaZ;
    private LODBehaviour[] mLodBehs = [];

    /// <summary>Seconds until the part is unloaded; 0 when it is to stay.</summary>
    private float _curTime;

    /// <summary>How many lightmaps the level has: those of a part follow them.</summary>
    public static int lightmapScaleOffset { get; private set; }

    /// <summary>Tells all areas how parts are loaded and unloaded, and who hears of it.</summary>
    /// <param name="onAdditiveLevelLoaded">Called when a part is set up.</param>
    /// <param name="onDynamicLoaded">Called when a part has loaded.</param>
    public static void RigisterActions(Action<string, Action>? loadAdditiveScene, Action? onAdditiveLevelLoaded, Action<string>? unLoadAdditiveScene, Action? onDynamicLoaded)
    {
        (_loadAdditiveScene, _unLoadAdditiveScene) = (loadAdditiveScene, unLoadAdditiveScene);
        (_onAdditiveLevelLoaded, _onDynamicLoaded) = (onAdditiveLevelLoaded, onDynamicLoaded);
    }

    public bool IsOutOfArea()
    {
        var place = Hero!.Position;
        return place.X > _maxAreaX || place.X < _minAreaX || place.Z > _maxAreaZ || place.Z < _minAreaZ;
    }

    public void SetVisiable(bool visible)
    {
        if (visible == _isVisible)
            return;

        _isVisible = visible;
        if (visible)
            Show();
        else if (FindPart())
            Hide();
    }

    public void TimingDown(float delta)
    {
        _curTime -= delta;
        if (_curTime > 0)
            return;

        _curTime = 0;
        _unLoadAdditiveScene?.Invoke(templateName);
    }

    public void LoadSceneFinish()
    {
        _onDynamicLoaded?.Invoke();
        if (!IsDestroyed)
            CallLater(RealSceneFinish, SetUpDelay);
    }

    public void RealSceneFinish()
    {
        if (!FindPart())
        {
            // One that could not be loaded is asked for again at the next entry.
            isAskedFor = SceneLoader.IsLoading(templateName);
            return;
        }

        mLodBehs = [.. _template!.GetAllInChildren<LODBehaviour>(includeInactive: true)];
        InitializeLinkedSceneLODBeh();
        _onAdditiveLevelLoaded?.Invoke();
    }

    public void InitializeLinkedSceneLODBeh()
    {
        foreach (var detail in mLodBehs)
        {
            if (detail)
                detail.ChunkVisibleUpdate();
        }
    }

    protected override void OnCreate()
    {
        lightmapScaleOffset = Lightmaps.Table.Count;
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnStart()
    {
        (_minAreaX, _maxAreaX) = (judgePos.X - judgeSize.X, judgePos.X + judgeSize.X);
        (_minAreaZ, _maxAreaZ) = (judgePos.Z - judgeSize.Z, judgePos.Z + judgeSize.Z);
        _curTime = 0;
    }

    protected override void OnUpdate()
    {
        if (!Hero)
            return;

        SetVisiable(!IsOutOfArea());
        if (_curTime > 0)
            TimingDown(Time.Delta);
    }

    protected override void OnDestroy()
    {
        Scenes.Loaded -= OnSceneLoaded;
        lightmapScaleOffset = 0;
    }

    private void OnSceneLoaded(Scene scene, SceneLoadMode mode)
    {
        if (scene.Name == templateName)
            FindPart();
    }

    private void Show()
    {
        _curTime = 0;
        if (_template)
        {
            _template!.SetActive(true);
            InitializeLinkedSceneLODBeh();
        }
        else if (!isAskedFor && _loadAdditiveScene is { } load)
        {
            isAskedFor = true;
            load(templateName, LoadSceneFinish);
        }
    }

    private void Hide()
    {
        _template!.SetActive(false);
        _curTime = UnLoadTime;
    }

    /// <summary>Whether the part is there. One that has come after the hero left is hidden at once.</summary>
    private bool FindPart()
    {
        if (_template)
            return true;

        _template = SceneObject.Find(templateName);
        if (!_template)
            return false;

        isAskedFor = false;
        if (!_isVisible)
            Hide();

        return true;
    }
}
