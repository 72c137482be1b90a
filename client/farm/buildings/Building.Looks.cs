/*
 * Keeps one look per building in materialState and paints it on the sprite or model that shows the
 * building. The public effect methods go through SetLook, which ignores a repeated state, and
 * ShowLook, which needs a loaded object and also colours the shared cell marks. Models are painted
 * through renderer lists that are gathered at first use and hold good for one display object only.
 * LeaveLooks therefore has to run while that object is still there, to restore it and drop the
 * lists.
 */
using Stage;

namespace BrixGame;

/// <content>How a building looks while it is selected or dragged.</content>
public partial class Building
{
    private static readonly Color Forbidden = new(1, 0, 0);

    private static Material? SpriteMaterial;
    private static Material? CommonSelectBuildingMaterial;
    private static Material? Select3DCantBuildingMaterial;

    private protected MaterialState materialState;
    private List<SkinnedMeshRenderer>? CacheMeshRenders;
    /// <summary>
    /// The models' own materials, at the same indexes as CacheMeshRenders.
    /// </summary>
    private List<Material?> SaveCacheMeshRendersMaterial = [];
    private List<SpriteRenderer>? CacheSpriteRenders;

    private protected enum MaterialState
    {
        Normal,
        Select,
        Building,
        CantBuilding,
        Blink,
    }

    private bool IsLookSpecial => materialState is MaterialState.Building or MaterialState.CantBuilding or MaterialState.Blink;

    /// <summary>It may stand here.</summary>
    public void CanBuildStateEffect() => SetLook(MaterialState.Building);

    /// <summary>It may not stand here.</summary>
    public void CannotBuildEffect() => SetLook(MaterialState.CantBuilding);

    public void BlinkStateEffect() => SetLook(MaterialState.Blink);

    public void RevertToNormalEffect() => SetLook(MaterialState.Normal);

    /// <summary>
    /// Ends the green and red looks too, not just the blink.
    /// </summary>
    public void RevertBlinkEffect()
    {
        if (IsLookSpecial)
            RevertToNormalEffect();
    }

    public virtual void ClearSelectEffect()
    {
        if (IsNeedSelectEffect)
            RevertBlinkEffect();
    }

    public virtual void AddSelectEffect()
    {
        if (IsNeedSelectEffect)
            BlinkStateEffect();
    }

    private static void PrepareLooks()
    {
        PrepareHighlight();
        // Runs for every building that gets its configuration; the static materials are made the
        // first time and shared from then on.
        SpriteMaterial ??= SceneLooks.Make("Sprites/Default");
        CommonSelectBuildingMaterial ??= SceneLooks.Make("Sprites/Diffuse-Blink");
        // The red is part of this material because ShowModelLook sets no colour on meshes, only on
        // sprites.
        Select3DCantBuildingMaterial ??= new Material(SceneLooks.Make("Sprites/Default")) { Color = Forbidden };
    }

    private void SetLook(MaterialState state)
    {
        if (materialState == state)
            return;

        // Stored before showing, so the wish is kept even when ShowLook finds no object.
        materialState = state;
        ShowLook();
    }

    /// <summary>Gives the shown object its look. One that was asked for while the object was still loading comes with it.</summary>
    private void ShowLook()
    {
        if (!DisplayObj)
            return;

        if (BuildingResType == BuildingResType.BuildRes2D)
            ShowSpriteLook();
        else
            ShowModelLook();

        if (materialState == MaterialState.Building)
            SetBuildingSelectingColor(GameConst.CanBuildColor);
        else if (materialState == MaterialState.CantBuilding)
            SetBuildingSelectingColor(GameConst.NotCanBuildColor);
    }

    private void ShowSpriteLook()
    {
        // From Blink through CantBuilding and Building to Normal, the blinking material stays
        // until Normal, while the colour turns red, then white.
        if (materialState == MaterialState.Blink)
            SpriteRenderer!.SharedMaterial = CommonSelectBuildingMaterial;
        else if (materialState == MaterialState.Normal)
            SpriteRenderer!.SharedMaterial = SpriteMaterial;

        // A dragged building goes on blinking; only its colour tells where it may stand.
        if (materialState != MaterialState.Blink)
            SpriteRenderer!.Color = materialState == MaterialState.CantBuilding ? Forbidden : Color.White;
    }

    private void ShowModelLook()
    {
        // Has to come before the first material is swapped, or the swapped one would be saved as
        // the model's own.
        CacheRenderers();
        for (var i = 0; i < CacheMeshRenders!.Count; i++)
        {
            // Unlike sprites, meshes stop blinking in the Building state: it falls to the last
            // case and gets the saved material.
            CacheMeshRenders[i].SharedMaterial = materialState switch
            {
                MaterialState.Blink => CommonSelectBuildingMaterial,
                MaterialState.CantBuilding => Select3DCantBuildingMaterial,
                _ => SaveCacheMeshRendersMaterial[i],
            };
        }

        foreach (var sprite in CacheSpriteRenders!)
        {
            if (materialState == MaterialState.Blink)
                sprite.SharedMaterial = CommonSelectBuildingMaterial;
            else if (materialState == MaterialState.Normal)
                sprite.SharedMaterial = SpriteMaterial;
            if (materialState != MaterialState.Blink)
                sprite.Color = materialState == MaterialState.CantBuilding ? Forbidden : Color.White;
        }
    }

    private void CacheRenderers()
    {
        if (CacheMeshRenders is not null)
            return;

        CacheMeshRenders = DisplayObj!.GetAllInChildren<SkinnedMeshRenderer>(includeInactive: true);
        SaveCacheMeshRendersMaterial = CacheMeshRenders.ConvertAll(static renderer => renderer.SharedMaterial);
        CacheSpriteRenders = DisplayObj.GetAllInChildren<SpriteRenderer>(includeInactive: true);
        // The cell marks may hang under this building just now. Left in the list, they would blink
        // and change material with it.
        CacheSpriteRenders.RemoveAll(SelectPlantSpriteRenderer.Contains);
    }

    /// <summary>Its object goes to others, who must find it as it was.</summary>
    private void LeaveLooks()
    {
        // The parent is compared because the marks may be on another building, which must keep
        // them.
        if (SelectPlantMeshObj && DisplayObj && SelectPlantMeshObj!.Parent == DisplayObj)
            CancleBuildingSelecting();
        // Reverting cleans the object but also sets the state to Normal. The earlier state is put
        // back afterwards, without being shown, so that ShowLook can give it to the next object.
        var look = materialState;
        RevertBlinkEffect();
        (materialState, CacheMeshRenders, CacheSpriteRenders) = (look, null, null);
    }
}
