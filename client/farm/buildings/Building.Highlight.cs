/*
 * Marks the cells under a lifted building with a pool of sprites that hang from one shared root
 * object. PrepareHighlight makes the root and asks for a first mark; SetBuildingSelecting hangs
 * the root on a building, and LayHighlight spreads the marks and loads those that are lacking.
 * Each load ends in OnLoadMark, which lays and colours again for the building in highlighted.
 * CancleBuildingSelecting has to detach the root before that building's object is given away, or
 * the marks go with it.
 */
using System.Numerics;
using Plotmere;
using Stage;

namespace BrixGame;

/// <content>The cells below a lifted building are marked, green or red. All buildings share the marks.</content>
public partial class Building
{
    private const string HighlightTemplate = "buildingTip";

    /// <summary>Just behind the lifted building.</summary>
    private const float HighlightDepth = LiftedDepth + 0.1f;

    private static readonly List<SpriteRenderer> SelectPlantSpriteRenderer = [];
    private static SceneObject? SelectPlantMeshObj;
    private static Building? highlighted;
    /// <summary>
    /// Loads that were asked for and not yet answered. LayHighlight counts them like marks, so
    /// laying again meanwhile asks for none twice.
    /// </summary>
    private static int loadingMarks;

    /// <summary>Marks the cells that a building stands on.</summary>
    public static void SetBuildingSelecting(Building? building)
    {
        if (building is null)
            return;

        if (!building.DisplayObj)
        {
            // Removing before adding keeps it at one subscription, however often this is called
            // during the load.
            building.OnLoadResAction -= WaitBuildingLoadEnd;
            building.OnLoadResAction += WaitBuildingLoadEnd;
            return;
        }

        building.Position = building.Position with { Z = LiftedDepth };
        if (!SelectPlantMeshObj)
            return;

        highlighted = building;
        var marks = SelectPlantMeshObj!.Transform;
        SelectPlantMeshObj.SetActive(true);
        marks.SetParent(building.DisplayObj!.Transform, keepWorld: false);
        // Cells keep their size, however the building is scaled.
        (marks.LocalPosition, marks.LocalScale) = (Vector3.Zero, Vector3.One / building.Scale);
        building.LayHighlight();
    }

    public static void SetBuildingSelectingColor(Color color)
    {
        foreach (var mark in SelectPlantSpriteRenderer)
        {
            if (mark.Enabled)
                mark.Color = color;
        }
    }

    /// <summary>Puts the marks away.</summary>
    public static void CancleBuildingSelecting()
    {
        highlighted = null;
        if (!SelectPlantMeshObj)
            return;

        SelectPlantMeshObj!.SetActive(false);
        SelectPlantMeshObj.Transform.SetParent(null, keepWorld: false);
        SelectPlantMeshObj.KeepAcrossScenes();
    }

    private static void PrepareHighlight()
    {
        if (SelectPlantMeshObj)
            return;

        // The old marks hung under the root that is gone, so the list starts afresh.
        SelectPlantSpriteRenderer.Clear();
        SelectPlantMeshObj = new SceneObject("SelectPlant", active: false);
        SelectPlantMeshObj.KeepAcrossScenes();
        LoadMark();
    }

    private static void LoadMark()
    {
        loadingMarks++;
        DisplayObjCacheMgr.Instance.GetOrLoadAsset(HighlightTemplate, OnLoadMark);
    }

    private static void OnLoadMark(string name, StageObject? thing)
    {
        // Counted down before the checks: a failed load must not pass for a mark on its way, or
        // LayHighlight would not ask again.
        loadingMarks--;
        if (thing is not SceneObject mark || mark.Get<SpriteRenderer>() is not { } renderer || !SelectPlantMeshObj)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
            return;
        }

        SelectPlantSpriteRenderer.Add(renderer);
        mark.Transform.SetParent(SelectPlantMeshObj!.Transform, keepWorld: false);
        if (highlighted is not { } building)
            return;

        building.LayHighlight();
        // Earlier colouring could not reach a mark that was not in the list yet, so the colour
        // follows the building's present look.
        SetBuildingSelectingColor(building.materialState == MaterialState.CantBuilding ? GameConst.NotCanBuildColor : GameConst.CanBuildColor);
    }

    private static void WaitBuildingLoadEnd(Building building)
    {
        building.OnLoadResAction -= WaitBuildingLoadEnd;
        // Another building may have been selected during the load, and the shared marks must not
        // be pulled away from it.
        if (!SelectBuilding.IsLockBuilding(building))
            return;

        SetBuildingSelecting(building);
        SetBuildingSelectingColor(building.CheckBuildValidity() ? GameConst.CanBuildColor : GameConst.NotCanBuildColor);
    }

    /// <summary>One mark can be stretched over a square; else every cell has its own.</summary>
    private void LayHighlight()
    {
        // A 2 by 2 footprint takes one mark at scale 2. A 2 by 3 one takes six, where mark 4 gets
        // up 4 / 3 = 1 and down 4 % 3 = 1. Marks beyond the need are only switched off.
        var isSquare = CellsWide == CellsHigh;
        var needed = isSquare ? 1 : CellsWide * CellsHigh;
        for (var i = 0; i < SelectPlantSpriteRenderer.Count; i++)
        {
            var mark = SelectPlantSpriteRenderer[i].SceneObject;
            mark.SetActive(i < needed);
            mark.Transform.LocalScale = isSquare ? new Vector3(CellsWide, CellsWide, 1) : Vector3.One;
            mark.Transform.LocalPosition = (isSquare ? Vector3.Zero : FromMiddle(i / CellsHigh, i % CellsHigh)) with { Z = HighlightDepth - LiftedDepth };
        }

        // With one mark present and two loading, a need of six starts at 3 and loads three more.
        for (var i = SelectPlantSpriteRenderer.Count + loadingMarks; i < needed; i++)
            LoadMark();
    }

    /// <summary>Where a cell of the footprint lies.</summary>
    /// <param name="up">Steps up to the right from the left corner cell.</param>
    /// <param name="down">Steps down to the right.</param>
    private Vector3 FromMiddle(int up, int down)
    {
        // In a 2 by 3 footprint, cell (1, 1) gives 1 - 0.5 = 0.5 and 1 - 1 = 0, so it lies right
        // of the middle and above it.
        var (fromMiddleUp, fromMiddleDown) = (up - (CellsWide - 1) / 2f, down - (CellsHigh - 1) / 2f);
        return new Vector3(
            (fromMiddleUp + fromMiddleDown) * TiledConfig.CHIP_Width_WorldHalf,
            (fromMiddleUp - fromMiddleDown) * TiledConfig.CHIP_Height_WorldHalf,
            0);
    }
}
