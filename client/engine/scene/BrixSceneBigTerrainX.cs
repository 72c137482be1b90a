using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Loads the cells of a level's "TerrainX" that lie around the hero, and gives back those that he has left behind.</summary>
/// <remarks>The cell "meadow_Chunk_5_LOD_2" of the scene "meadow_pack" hangs in the terrain's "Chunk 5/LOD_2".</remarks>
public sealed class BrixSceneBigTerrainX : BrixSceneComponent
{
    /// <summary>Seconds for which the hero has to stay in one chunk before cells are given back.</summary>
    private const float KeepTime = 5;

    private readonly List<string> mUnUsedCells = [];
    private readonly Dictionary<string, SceneObject> mAllLoadObjs = [];

    /// <summary>The cells that are on their way, each with who is told when it comes.</summary>
    private readonly Dictionary<string, Action<string>?> requests = [];
    private List<string> mLastCells = [];
    private float mTimeToDelete = KeepTime;
    private bool mHaveSentEnterScene;
    private int mCurrID = -1;
    private SceneObject? mTerrainxObj;
    private TerrainBehaviour? mTerrainBeh;
    private bool mNeedDynamicLoad;

    private static IProjectResource Resources => BrixRootCore.ResMgr;

    /// <summary>The first direct child of that name.</summary>
    public static SceneObject? FindSceneObjectInChild(SceneObject? parent, string name) => parent ? parent!.Child(name, separator: '\n') : null;

    public override void OnEnter()
    {
        OnLeave();
        mTerrainxObj = SceneObject.Find("TerrainX");
        mTerrainBeh = mTerrainxObj?.Get<TerrainBehaviour>();
        mNeedDynamicLoad = mTerrainBeh is { NeedDynamicLoad: true };
        mHaveSentEnterScene = false;
        if (mTerrainBeh)
            Scene.ExpectDynamicPart();
    }

    public override void OnLeave()
    {
        foreach (var name in (string[])[.. requests.Keys, .. mAllLoadObjs.Keys])
            Release(name);

        mUnUsedCells.Clear();
        (mLastCells, mCurrID, mTerrainxObj, mTerrainBeh) = ([], -1, null, null);
    }

    public override void Update()
    {
        if (!mTerrainxObj || !mTerrainBeh)
            return;

        if (!mNeedDynamicLoad)
        {
            TellScene();
            return;
        }

        mTimeToDelete -= Time.Delta;
        if (mTimeToDelete < 0 && mUnUsedCells.Count > 0)
        {
            mUnUsedCells.ForEach(Release);
            mUnUsedCells.Clear();
        }

        if (mTerrainBeh!.GetCenterChunkID() is var id && id != mCurrID)
            MoveCenter(id);
    }

    /// <summary>Loads the cells, the first most urgently: with that one, the terrain is ready.</summary>
    public void RefreshCells(List<string> names)
    {
        for (var i = 0; i < names.Count; i++)
            LoadCell(names[i], i == 0 ? OnFirstCell : null, i == 0 ? LoadPriority.MostPrior : LoadPriority.Default);

        if (names.Count == 0 || !requests.ContainsKey(names[0]))
            TellScene();
    }

    /// <summary>Asks for a cell, unless it is there or the level has none of that name.</summary>
    public void LoadCell(string name, Action<string>? callback, LoadPriority priority)
    {
        if (mAllLoadObjs.ContainsKey(name) || Resources.GetBundleName(name).Length == 0)
            return;

        if (requests.TryAdd(name, callback))
            Resources.GetAsset(name, OnCellLoaded, priority);
        else
            requests[name] += callback;
    }

    private void MoveCenter(int id)
    {
        mCurrID = id;
        var prefix = Scenes.Active.Name.Replace("_pack", "");
        var newCells = mTerrainBeh!.GetVisibleLodArray().Select(key => $"{prefix}_{key}").ToList();
        mUnUsedCells.RemoveAll(newCells.Contains);
        mUnUsedCells.AddRange(mLastCells.Except(newCells));
        (mTimeToDelete, mLastCells) = (KeepTime, newCells);
        RefreshCells(newCells);
    }

    private void OnFirstCell(string name) => TellScene();

    private void TellScene()
    {
        if (mHaveSentEnterScene)
            return;

        mHaveSentEnterScene = true;
        Scene.NotifyLoadDynamicFinished();
    }

    private void OnCellLoaded(string name, StageObject? asset)
    {
        if (requests.Remove(name, out var callback) && mTerrainBeh)
        {
            callback?.Invoke(name);
            // Who heard of it may have left the level.
            if (mTerrainBeh && FindSlot(name) is { } slot && asset is SceneObject cell)
            {
                Place(name, cell, slot);
                return;
            }
        }

        Resources.ReleaseAsset(name, asset);
    }

    private SceneObject? FindSlot(string name)
    {
        if (name.Split('_') is [_, var kind, var id, var detail, var level])
            return FindSceneObjectInChild(FindSceneObjectInChild(mTerrainxObj, $"{kind} {id}"), $"{detail}_{level}");

        Log.Error("包名不符合规则 " + name);
        return null;
    }

    private void Place(string name, SceneObject cell, SceneObject slot)
    {
        cell.Transform.SetParent(slot.Transform, keepWorld: false);
        (cell.Transform.LocalRotation, cell.Transform.LocalPosition) = (Quaternion.Identity, Vector3.Zero);
        foreach (var renderer in cell.GetAllInChildren<MeshRenderer>(includeInactive: true))
            renderer.Get<MeshLightmapSetting>()?.LoadSettings(0);

        cell.Get<BigTerrainXSetting>()?.load = true;
        mAllLoadObjs[name] = cell;
        mTerrainBeh!.ChunkVisableUpdate(force: true);
    }

    private void Release(string name)
    {
        if (requests.Remove(name))
            Resources.ReleaseAssetCallback(name, OnCellLoaded);
        if (mAllLoadObjs.Remove(name, out var cell))
            Resources.ReleaseAsset(name, cell);
    }
}
