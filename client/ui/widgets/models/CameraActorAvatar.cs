using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Shows an actor as a flat picture. It stands before a camera far above the game, which all such widgets share.</summary>
[ForScripts]
public class CameraActorAvatar : ActorAvatar
{
    private const int PictureSize = 512;
    private const float EyeHeight = 0.7f;

    // The widgets whose actors stand before the camera. It rests while none of them is seen.
    private static readonly List<CameraActorAvatar> standing = [];

    private static SceneObject? cobj;
    private static Camera? newCr;

    private RawImage? picture;
    private Material? material;
    private bool isSeen;

    public override void PlayAnimation(string name) => PlayOrStore(name, canPlay: true);

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        ShowActor(ScreenLayer.Of(this) == LayerDef.UI);
    }

    public override void OnHide()
    {
        base.OnHide();
        ShowActor(false);
    }

    public override void DisposeActor()
    {
        standing.Remove(this);
        ShowActor(false);
        base.DisposeActor();
    }

    public override void Dispose()
    {
        base.Dispose();
        if (picture)
            picture!.Material = null;
        StageObject.Destroy(material);
        material = null;
    }

    /// <summary>Puts the loaded actor before the camera, which is made for the first one, and its picture on the widget.</summary>
    public void CreateCamera()
    {
        if (!cobj)
            MakeCamera();
        actor!.Parent = newCr!.Transform;

        material ??= BuiltIn.Load<Material>("shader/game/UI/UI-RoleShader") is { } pattern ? new Material(pattern) : null;
        picture = sceneObject!.GetOrAdd<RawImage>();
        (picture.Material, picture.Source) = (material, newCr.Target);
        if (Looks.FindShader("Brix/UI Role") is { } shader)
            UseShader(shader);
    }

    protected override void PutInPlace(IBrixActorEntity loaded)
    {
        CreateCamera();
        standing.Add(this);
        ShowActor(Visible && ScreenLayer.Of(this) == LayerDef.UI);
        loaded.LocalPosition = new Vector3(0, -1.03f, 10);
    }

    protected override void ApplyStored()
    {
        SetLocalRotation(0, 180, 0);
        base.ApplyStored();
    }

    private void MakeCamera()
    {
        cobj = new SceneObject(TemplateName + "_Rendering");
        cobj.KeepAcrossScenes();
        cobj.Add<Studio>();
        newCr = new SceneObject("Ramder Camera", cobj).Add<Camera>();
        (newCr.IsOrthographic, newCr.OrthographicSize, newCr.Far) = (true, 1.2f, 20);
        (newCr.Clear, newCr.Background) = (CameraClear.Color, new Color(0, 0, 0, 0));
        newCr.Target = new RenderTexture(PictureSize, PictureSize, depthBits: 1, "avatars");
        newCr.Transform.Position = new Vector3(0, EyeHeight, 2);
        newCr.Transform.LookAt(new Vector3(0, EyeHeight, 0));
        cobj.Transform.Position = new Vector3(0, 10000, 0);
    }

    private void ShowActor(bool show)
    {
        isSeen = show && Loaded is not null;
        actor?.Visible = show;
        // Otherwise it would show whom another widget has put before the camera.
        if (picture)
            picture!.Enabled = isSeen;
        if (newCr)
            newCr!.Enabled = standing.Exists(static avatar => avatar.isSeen);
    }

    /// <summary>The entries of recycling lists belong to no screen, and nobody tells them when theirs is hidden or shown.</summary>
    private sealed class Studio : Behaviour
    {
        protected override void OnLateUpdate()
        {
            foreach (var avatar in standing)
            {
                if (avatar.LogicHandler is not null)
                    continue;
                var canBeSeen = avatar.sceneObject is { ActiveInHierarchy: true } && ScreenLayer.Of(avatar) == LayerDef.UI;
                if (canBeSeen != avatar.isSeen)
                    avatar.ShowActor(canBeSeen);
            }
        }
    }
}
