using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>A picture that the player rubs away with a finger. It is shown at its texture's size, with its pivot in the middle.</summary>
[ForScripts]
public class GameScratchImage : GameTexture
{
    /// <summary>The side of the square brush in texels.</summary>
    public static int DragRadius = 40;

    /// <summary>Degrees by which a stroke may lean and still be cleared as one rectangle.</summary>
    public static float AngleMistake = 10;

    /// <summary>The share of the middle that must be rubbed away.</summary>
    public static float DragPercentage = 0.5f;

    /// <summary>Follows the finger while it is down.</summary>
    public GameImage? ScratchFlagImage;

    private static float AngleMistakeTanValue;

    private int textureWidth = -1, textureHeight = -1;
    private Vector2 mDragAreaCenter;
    private SafeAction mScratchEndCallBack;
    private Texture? original, mCopyTexture;

    /// <summary>Sets the size in texels of the middle that counts; without one the rubbing never ends.</summary>
    public void SetDragAreaCenter(Vector2 size) => mDragAreaCenter = size;

    /// <summary>Sets who is told whenever a drag ends with enough rubbed away.</summary>
    public void SetScratchEndCallBack(Action action)
    {
        mScratchEndCallBack = default;
        mScratchEndCallBack += action;
    }

    /// <summary>The picture is whole again for the entry's next use.</summary>
    public override void Dispose()
    {
        base.Dispose();
        if (mCopyTexture is null)
            return;
        Texture = original;
        StageObject.Destroy(mCopyTexture);
        mCopyTexture = null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        AngleMistakeTanValue = MathF.Tan(float.DegreesToRadians(AngleMistake));
        AddDragCallBack(OnDrag);
        AddDragStartCallBack(OnDragStart);
        AddDragEndCallBack(OnDragEnd);
        AddPressDownPositionCallBack(PressDown);
        AddPressUpCallBack(PressUp);
    }

    protected virtual void OnDragEnd(SceneObject go, Vector2 position)
    {
        if (CheckScratchEnd())
            mScratchEndCallBack.SafeInvoke();
    }

    protected virtual void OnDrag(SceneObject go, Vector2 delta, Vector2 position)
    {
        var local = ToLocal(position);
        ScratchFlagImage?.UIPosition = local;
        if (mCopyTexture is null)
            return;

        var (cur, prev) = (FromScenePoint2TexturePos(local), FromScenePoint2TexturePos(ToLocal(position - delta)));
        var way = Vector2.Abs(cur - prev);
        if (way.X < way.Y * AngleMistakeTanValue)
            SetRectPixels(cur.Y > prev.Y ? prev : cur, DragRadius, (int)way.Y + DragRadius);
        else if (way.Y < way.X * AngleMistakeTanValue)
            SetRectPixels(cur.X > prev.X ? prev : cur, (int)way.X + DragRadius, DragRadius);
        else
            ClearSquares(cur, prev);
    }

    protected virtual void OnDragStart(SceneObject go, Vector2 position) => InitTexture();

    private void PressDown(SceneObject go, Vector2 position)
    {
        ScratchFlagImage?.Visible = true;
        ScratchFlagImage?.UIPosition = ToLocal(position);
    }

    private void PressUp(SceneObject go) => ScratchFlagImage?.Visible = false;

    /// <summary>The texture may be shown elsewhere too, so a copy is rubbed.</summary>
    private void InitTexture()
    {
        if (mCopyTexture is not null || Texture is not { Pixels: { } pixels } shown)
            return;
        (original, textureWidth, textureHeight) = (shown, shown.Width, shown.Height);
        Texture = mCopyTexture = new Texture(textureWidth, textureHeight, [.. pixels], shown.Name);
    }

    private Vector2 ToLocal(Vector2 screen) => Widget!.TryScreenToLocal(screen, FrameMgr.Instance.UICamera, out var local) ? local : default;

    /// <summary>The lower left corner of the brush around a point.</summary>
    private Vector2 FromScenePoint2TexturePos(Vector2 local) =>
        BorderCheck(new Vector2((int)local.X + textureWidth / 2 - DragRadius / 2, (int)local.Y + textureHeight / 2 - DragRadius / 2));

    private Vector2 BorderCheck(Vector2 corner) => Vector2.Max(Vector2.Zero, Vector2.Min(corner, new Vector2(textureWidth - DragRadius, textureHeight - DragRadius)));

    /// <summary>Steps back along a slanting stroke, two texels at a time.</summary>
    private void ClearSquares(Vector2 cur, Vector2 prev)
    {
        SetPointPixels(cur);
        var way = cur - prev;
        var length = Math.Max(Math.Abs(way.X), Math.Abs(way.Y));
        for (var back = 1; back <= length; back += 2)
            SetPointPixels(BorderCheck(cur - way * back / length));
    }

    private void SetPointPixels(Vector2 corner) => SetRectPixels(corner, DragRadius, DragRadius);

    private void SetRectPixels(Vector2 corner, int width, int height)
    {
        var (x, y) = ((int)corner.X, (int)corner.Y);
        (width, height) = (Math.Min(width, textureWidth - x), Math.Min(height, textureHeight - y));
        // Colours are multiplied by their alpha, so they go with it.
        for (var row = y; row < y + height; row++)
            Array.Clear(mCopyTexture!.Pixels!, (row * textureWidth + x) * 4, width * 4);
        mCopyTexture!.MarkChanged(y, height);
    }

    private bool CheckScratchEnd()
    {
        if (mDragAreaCenter == Vector2.Zero || mCopyTexture?.Pixels is not { } pixels)
            return false;
        var (width, height) = (Math.Min((int)mDragAreaCenter.X, textureWidth), Math.Min((int)mDragAreaCenter.Y, textureHeight));
        var (left, bottom) = ((textureWidth - width) / 2, (textureHeight - height) / 2);
        var (all, clear) = (width * height, 0);
        for (var seen = 0; seen < all && clear <= all * DragPercentage; seen++)
        {
            if (pixels[((bottom + seen / width) * textureWidth + left + seen % width) * 4 + 3] == 0)
                clear++;
            else if (seen + 1 - clear > all * (1 - DragPercentage))
                return false;
        }

        return true;
    }
}
