using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The player's look at the farm: he pushes it about, it glides on, comes nearer and goes back.</summary>
public sealed class FarmView : BrixModule
{
    /// <summary>Units a second at which the view moves while something is dragged to the very edge of the screen.</summary>
    private const float ScrollSpeed = 7;

    /// <summary>The share of its speed that a pushed view has left after a second.</summary>
    private const float Glide = 0.02f;

    private const float LeastSpeed = 0.05f, SpringBack = 10;

    private Vector2 speed, scroll;
    private bool isPinching;

    /// <summary>Half the height of what is seen of the farm, in units.</summary>
    public static float HalfHeight => View?.OrthographicSize ?? GameConst.CamerOrthographicSize;

    /// <summary>Whether a place of the farm is in sight.</summary>
    public static bool Shows(Vector2 place) =>
        View is { Transform.Position: var middle } camera
        && Math.Abs(place.X - middle.X) < camera.OrthographicSize * camera.Aspect
        && Math.Abs(place.Y - middle.Y) < camera.OrthographicSize;

    private static Camera? View => SceneStaticData.MainCamera ? SceneStaticData.MainCamera : null;

    public override void Start()
    {
        Events.Scene.FromScreenPos2WorldPos += ToFarm;
        Events.Game.GetMainCameraOrthSize += static _ => View?.OrthographicSize ?? 0;
        Events.Game.MoveUniformSpeed += way => scroll = way with { Y = -way.Y };
        Events.Game.StopMoveUniformSpeed += () => scroll = Vector2.Zero;
        Events.Scene.OnPinchInScene += Pinch;
        Events.Scene.OnPinchOutScene += Pinch;
        Events.Scene.OnPinchEnd += _ => isPinching = false;
    }

    public override void Update()
    {
        if (View is not { } camera)
            return;

        var seconds = TimeUtil.DeltaTime;
        if (scroll != Vector2.Zero)
        {
            var before = camera.Transform.Position;
            Move(camera, scroll * ScrollSpeed * seconds);
            // What the finger holds stays under it.
            if (FarmHand.HasLifted)
                SelectBuilding.LongTapDrag(before - camera.Transform.Position);
        }
        else if (speed.Length() > LeastSpeed)
        {
            Move(camera, speed * seconds);
            speed *= MathF.Pow(Glide, seconds);
        }

        if (!isPinching)
            Settle(camera, seconds);
    }

    /// <summary>The finger holds the farm.</summary>
    public void Hold()
    {
        speed = Vector2.Zero;
        if (View?.Get<TweenPosition>() is { } flight)
            flight.Enabled = false;
    }

    /// <summary>The finger pushes the farm.</summary>
    /// <param name="pixels">Its way in this frame.</param>
    public void Push(Vector2 pixels)
    {
        if (View is not { } camera)
            return;

        var way = -ToUnits(camera, pixels);
        Move(camera, way);
        if (TimeUtil.DeltaTime > 0)
            speed = Vector2.Lerp(speed, way / TimeUtil.DeltaTime, 0.5f);
    }

    /// <summary>A way on the screen as a way on the farm.</summary>
    public static Vector3 OnFarm(Vector2 pixels) => View is { } camera ? new Vector3(ToUnits(camera, pixels), 0) : Vector3.Zero;

    /// <summary>The place of the farm that is seen at a place of the screen.</summary>
    public static Vector3 ToFarm(Vector2 pixels) => View is { } camera ? camera.ScreenRay(pixels).Origin with { Z = 0 } : Vector3.Zero;

    private static Vector2 ToUnits(Camera camera, Vector2 pixels) => pixels * (2 * camera.OrthographicSize / Screen.Size.Y);

    private void Pinch(TouchGesture gesture)
    {
        if (View is not { } camera)
            return;

        isPinching = true;
        speed = Vector2.Zero;
        var fingers = gesture.TwoFingerDistance > 0 ? gesture.TwoFingerDistance : Screen.Size.X;
        var size = camera.OrthographicSize * Math.Clamp(1 - gesture.DeltaPinch / fingers, 0.5f, 2);

        // The place between the fingers stays there.
        var place = ToFarm(gesture.Position);
        camera.OrthographicSize = Math.Clamp(size, GameConst.MinOrthographicSizeShow, GameConst.MaxOrthographicSizeShow);
        var way = place - ToFarm(gesture.Position);
        Move(camera, new Vector2(way.X, way.Y) - ToUnits(camera, gesture.DeltaPosition));
    }

    /// <summary>Brings a view that was pulled too near or too far back to where it may stay.</summary>
    private static void Settle(Camera camera, float seconds)
    {
        var size = Math.Clamp(camera.OrthographicSize, GameConst.MinOrthographicSize, GameConst.MaxOrthographicSize);
        if (size == camera.OrthographicSize)
            return;

        camera.OrthographicSize = MathF.Abs(size - camera.OrthographicSize) < 0.01f
            ? size
            : float.Lerp(camera.OrthographicSize, size, Math.Min(1, SpringBack * seconds));
        Move(camera, Vector2.Zero);
    }

    /// <summary>Moves the view, but never beyond the land.</summary>
    private static void Move(Camera camera, Vector2 way)
    {
        var half = new Vector2(camera.OrthographicSize * Screen.Size.X / Screen.Size.Y, camera.OrthographicSize);
        // A very wide window shows more than all of it.
        half.X = Math.Min(half.X, GameConst.MapSize / 2);
        var place = camera.Transform.Position;
        camera.Transform.Position = place with
        {
            X = Math.Clamp(place.X + way.X, half.X, GameConst.MapSize - half.X),
            Y = Math.Clamp(place.Y + way.Y, half.Y - GameConst.MapSize, -half.Y),
        };
    }
}
