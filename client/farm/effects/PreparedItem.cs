using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>A picture that stands on the farm by itself and can be touched.</summary>
[ForScripts]
public class PreparedItem : GameBaseEntity
{
    public const string PreparedItemControllerKey = "PREPAREDITEM_CONTROLLER";

    private const float PixelsPerUnit = 100;

    public new Vector3 Scale = new(-0.425f, 0.425f, 1);

    private SceneObject? mChildSpriteObj;

    /// <summary>World units to a canvas unit.</summary>
    private static float UnitsPerCanvasUnit
    {
        get
        {
            var camera = BrixRoot.BrixCamera.Camera;
            return 2 * camera.OrthographicSize * camera.Aspect / UiKitUtils.ScreenWidth;
        }
    }

    /// <summary>The item that a picked object belongs to.</summary>
    public static PreparedItem? GetPreparedItem(SceneObject? thing) => thing?.Get<ControllerExt>()?.getParam(PreparedItemControllerKey) as PreparedItem;

    /// <summary>From a width on the screen, in canvas units, to the width of a sprite that looks the same, in pixels.</summary>
    public static float Convert(float value) => value * UnitsPerCanvasUnit * PixelsPerUnit;

    public static float ConvertToUI(float value) => value / PixelsPerUnit / UnitsPerCanvasUnit;

    public virtual void OnClick()
    {
    }

    public override void Dispose()
    {
        if (SpriteRenderer)
            ShowSprite("", null);
        base.Dispose();
        StageObject.Destroy(mChildSpriteObj);
        mChildSpriteObj = null;
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        base.OnLoad2DRes(name, thing);
        if (!mChildSpriteObj)
        {
            mChildSpriteObj = new SceneObject("PreparedItem") { Layer = LayerDef.Number(GameConst.SpriteBuildingLayer) };
            SpriteRenderer = mChildSpriteObj.Add<SpriteRenderer>();
            mChildSpriteObj.Add<BoxCollider>();
            AddControlExt();
        }

        ShowSprite(name, thing as Sprite);
        mChildSpriteObj!.Transform.LookAt(BrixRoot.BrixCamera.Camera.Transform.Position);
    }

    private void AddControlExt()
    {
        var controller = mChildSpriteObj!.GetOrAdd<ControllerExt>();
        controller.Clear();
        controller.addParam(PreparedItemControllerKey, this);
    }
}
