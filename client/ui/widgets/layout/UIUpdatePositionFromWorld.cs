using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Keeps its object on the screen over a point of the world.</summary>
/// <remarks>Above it stand its canvas, the canvas's root, and the thing that it follows. It is anchored at the lower left.</remarks>
public class UIUpdatePositionFromWorld : Behaviour
{
    /// <summary>Whether <see cref="WorldPosition"/> is given from outside.</summary>
    public bool ManualUpdate;

    private RectTransform mCachedTrans = null!;
    private Transform? rootTransform;
    private Canvas? canvas;
    private Camera? mUICamera;

    public Vector3 WorldPosition { get; set; }

    protected override void OnStart()
    {
        mCachedTrans = SceneObject.UseRect();
        rootTransform = Transform.Parent?.Parent;
        canvas = Transform.Parent?.Get<Canvas>();
    }

    protected override void OnUpdate()
    {
        if (Transform.Parent is null || rootTransform is null || canvas is null)
            return;
        if (!ManualUpdate)
        {
            (rootTransform.Position, rootTransform.Rotation) = (Vector3.Zero, Quaternion.Identity);
            if (rootTransform.Parent is not { } parent)
                return;
            WorldPosition = parent.Position;
        }

        if (!mUICamera)
        {
            canvas.Camera = mUICamera = BrixGUITools.UICamera;
            rootTransform.SceneObject.SetLayerDeep(LayerDef.UI);
        }

        if (mUICamera && Camera.Main is { } main && canvas.ScaleFactor != 0)
            mCachedTrans.AnchoredPosition3D = main.WorldToScreen(WorldPosition) with { Z = 0 } / canvas.ScaleFactor;
    }
}
