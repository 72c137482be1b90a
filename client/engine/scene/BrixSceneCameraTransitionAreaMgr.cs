using Stage;

namespace BrixEngine.Implement;

/// <summary>Tells the places of a level at which the camera changes its view whom they are to watch.</summary>
public sealed class BrixSceneCameraTransitionAreaMgr : BrixSceneComponent
{
    private readonly List<CameraTransitionArea> mListArea = [];

    public void AddTransitionArea(CameraTransitionArea area) => mListArea.Add(area);

    public void SetHero(Transform hero)
    {
        foreach (var area in mListArea)
            area.target = hero;
    }

    public void Clear() => mListArea.Clear();

    public override void OnEnter()
    {
        // Those of earlier levels would keep their scenes in memory.
        mListArea.RemoveAll(area => !area);
        SceneObject.FindAll<CameraTransitionArea>().ForEach(AddTransitionArea);
    }

    public override void OnDestroy() => Clear();
}
