using System.Numerics;

namespace BrixGame;

/// <summary>A hand that shows what the player's own can do: it taps a place of the farm, or drags something over several.</summary>
[UILogicHandler(Template)]
public sealed class HandUI : UILogicBase
{
    public const string Template = "UI-Hand";

    /// <summary>Seconds in which it comes down on its place, and in which it goes again.</summary>
    private const float Approach = 0.3f, Leave = 0.35f;

    /// <summary>Seconds between two showings.</summary>
    private const float Pause = 0.6f;

    /// <summary>In canvas units a second.</summary>
    private const float Speed = 420;

    private readonly List<Vector2> way = [];
    private GameUIComponent? hand, ring, glove;
    private float time;

    /// <summary>From where something is dragged; none for a tap.</summary>
    public GameUIComponent? From { get; set; }

    /// <summary>The places of the farm that it touches, one after the other.</summary>
    public List<Vector3> Places { get; } = [];

    /// <summary>Whether it is seen. It begins anew each time.</summary>
    public bool IsShowing
    {
        get => hand is { Visible: true };
        set
        {
            time = 0;
            hand?.Visible = value;
        }
    }

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        NeedUpdateByFrame = true;
        hand = Make<GameUIComponent>("Hand");
        ring = Make<GameUIComponent>("Hand:Ring");
        glove = Make<GameUIComponent>("Hand:Glove");
        IsShowing = false;
    }

    public override void Update()
    {
        base.Update();
        if (!IsShowing)
            return;

        FindWay();
        time += TimeUtil.DeltaTime;
        var travel = Length() / Speed;
        if (time > Approach + travel + Leave + Pause)
            time = 0;

        var isDown = time > Approach && time < Approach + travel + Leave / 2;
        hand!.UIPosition = At((time - Approach) * Speed);
        ring!.Visible = isDown;
        glove!.SetScale(new Vector3(isDown ? 0.88f : 1 + 0.15f * Lifted(time, Approach + travel + Leave / 2)));
    }

    /// <summary>How high the hand is: 1 at the beginning, 0 on its place, and up again in the end.</summary>
    private static float Lifted(float time, float end) => time < Approach ? 1 - time / Approach : Math.Min(1, (time - end) / Leave);

    // Anew each time: the farm may be moved under the hand.
    private void FindWay()
    {
        way.Clear();
        if (From is { } widget && FrameMgr.Instance.UICamera is { } screen)
            way.Add(ToCanvas(screen.WorldToScreen(widget.Position)));
        if (SceneStaticData.MainCamera is not { } view)
            return;

        foreach (var place in Places)
            way.Add(ToCanvas(view.WorldToScreen(place)));
    }

    private static Vector2 ToCanvas(Vector3 pixels) => new Vector2(pixels.X, pixels.Y) / UiKitUtils.CanvasScalerValue;

    private float Length()
    {
        var length = 0f;
        for (var i = 1; i < way.Count; i++)
            length += Vector2.Distance(way[i - 1], way[i]);
        return length;
    }

    private Vector2 At(float distance)
    {
        for (var i = 1; i < way.Count; i++)
        {
            var length = Vector2.Distance(way[i - 1], way[i]);
            if (distance < length)
                return Vector2.Lerp(way[i - 1], way[i], Math.Max(0, distance / length));
            distance -= length;
        }

        return way.Count > 0 ? way[^1] : default;
    }
}
