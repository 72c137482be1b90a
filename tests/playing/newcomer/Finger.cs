using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>The newcomer's gestures. He touches only what he can see, and one that gets no answer fails the play.</summary>
internal sealed class Finger(PlaySession session)
{
    /// <summary>Seconds within which the game must answer, and which a screen takes to stand still.</summary>
    private const float Patience = 3, Settling = 0.3f;

    /// <summary>Pixels that a stroke goes in a frame.</summary>
    private const float Stride = 60;

    private const string LevelUp = "UI-LevelUp", Binding = "UI-FacebookTips";

    private readonly ScenePicker picker = Scenes.All.SelectMany(static scene => scene.Roots).Select(static root => root.GetInChildren<GestureRecognizer>()).First(static found => found)!.Picker;

    /// <summary>The line that is being played.</summary>
    public PlayLine Line { get; set; } = null!;

    public int Taps { get; private set; }

    public int Strokes { get; private set; }

    /// <summary>The screen of a new level stands there.</summary>
    public Action? Congratulated { get; set; }

    private static Vector2 Middle => Screen.Size / 2;

    public void Expect(Func<bool> isSo, string what) => session.WaitFor(Line, isSo, () => $"at level {Sight.Level} he waits in vain: {what}", Patience);

    /// <summary>Waits until something has come up and stands still.</summary>
    public void Await(string path)
    {
        Expect(() => Sight.Has(path), path);
        Rest();
    }

    /// <summary>Waits until neither screens nor the view move.</summary>
    public void Rest()
    {
        session.Wait(Settling);
        for (var before = Vector3.Zero; before != SceneStaticData.HeroTran!.Position; session.Frame())
            before = SceneStaticData.HeroTran.Position;
    }

    public void Tap(string path) => Tap(Reach(path));

    /// <summary>Taps a widget, and waits for what that is to bring about.</summary>
    public void Tap(string path, Func<bool> isDone)
    {
        Tap(path);
        Expect(isDone, $"an answer to {path}");
    }

    /// <summary>Taps a button that closes its screen.</summary>
    public void Close(string path)
    {
        Tap(path, () => !Sight.Has(path));
        Rest();
    }

    /// <summary>Answers false for a thing that is all hidden behind others.</summary>
    public bool Tap(Building thing)
    {
        Attend();
        LookAt(thing.Position);
        Attend();
        if (PlaceOn(thing) is not { } place)
            return false;

        Tap(place);
        return true;
    }

    /// <summary>Draws what lies on a widget over places of the farm.</summary>
    public void Stroke(string path, IEnumerable<Vector3> places) => Stroke([Reach(path), .. places.Select(Sight.PlaceOf)]);

    /// <summary>Pushes the farm until a place is near the middle of the window.</summary>
    /// <param name="share">How near, as a share of the window.</param>
    public void LookAt(Vector3 place, float share = 0.3f)
    {
        for (var before = Vector2.Zero; Sight.PlaceOf(place) is var now && Vector2.Distance(now, before) > 1; before = now)
        {
            var off = Middle - now;
            if (Math.Abs(off.X) < Screen.Size.X * share && Math.Abs(off.Y) < Screen.Size.Y * share)
                return;

            Attend();
            var way = Vector2.Clamp(off, -Middle * 0.8f, Middle * 0.8f);
            var start = Around(Middle - way / 2, 60).First(static free => Sight.WidgetAt(free) is null);
            // The last small steps keep the farm from gliding on.
            Stroke([start, .. Enumerable.Range(0, 6).Select(step => start + way + new Vector2(step % 2, 0))]);
            Rest();
        }
    }

    /// <summary>Ends what a tap on the farm has opened, by one on bare ground.</summary>
    public void PutAway(string path)
    {
        // An animal or a bubble may come under the finger just then, and open it again.
        for (var tries = 0; tries < 3 && Sight.Has(path); tries++)
        {
            Attend();
            Tap(Around(Middle, (int)Middle.Y).First(IsBare));
            Rest();
        }

        Expect(() => !Sight.Has(path), $"the end of {path}");
    }

    public void ZoomOut()
    {
        Attend();
        session.Hand.Pinch(Middle, 300, 100, 0.4f);
        Strokes++;
        session.Wait(1);
    }

    /// <summary>Reads and closes what the game has put up by itself.</summary>
    public void Attend()
    {
        while (Sight.Has(LevelUp) || Sight.Has(Binding))
        {
            var screen = Sight.Has(LevelUp) ? LevelUp : Binding;
            session.Wait(1);
            if (screen == LevelUp)
                Congratulated?.Invoke();
            Tap(Screen.Size * new Vector2(0.5f, 0.95f));
            session.Wait(Settling);
            Expect(() => screen == LevelUp || Sight.Has(LevelUp) || !Sight.Has(screen), $"the end of {screen}");
        }
    }

    /// <summary>Places around one, the nearest first.</summary>
    private static IEnumerable<Vector2> Around(Vector2 middle, int reach) =>
        from x in Enumerable.Range(-10, 21)
        from y in Enumerable.Range(-10, 21)
        orderby x * x + y * y
        let place = Vector2.Round(middle + new Vector2(x, y) * reach / 10)
        where place.X > 0 && place.Y > 0 && place.X < Screen.Size.X && place.Y < Screen.Size.Y
        select place;

    private Vector2? PlaceOn(Building thing) =>
        Around(Sight.PlaceOf(thing.Position), 30 * thing.Conf!.Width).Where(place => Means(place, thing)).Cast<Vector2?>().FirstOrDefault();

    /// <summary>What the game would make of a finger there.</summary>
    private TouchGesture Touch(Vector2 place)
    {
        var touch = new TouchGesture { Position = place with { Y = Screen.Size.Y - place.Y } };
        picker.Pick(touch);
        return touch;
    }

    private bool IsBare(Vector2 place)
    {
        var picked = Touch(place).PickedObject;
        return Sight.WidgetAt(place) is null && Building.GetBuildingByObject(picked) is null && Animal.GetAnimalByObject(picked) is null;
    }

    private bool Means(Vector2 place, Building thing)
    {
        var touch = Touch(place);
        var picked = Building.GetBuildingByObject(touch.PickedObject);
        var isMeant = thing is Block plot ? picked is Block && plot.CheckDragOper(touch.ClickPoint, touch.ClickPoint) : picked == thing;
        return isMeant && Sight.WidgetAt(place) is null;
    }

    /// <summary>The middle of a widget, which nothing may cover.</summary>
    private Vector2 Reach(string path)
    {
        Attend();
        var widget = ScenePlace.Find(path) ?? throw Line.Fault($"at level {Sight.Level} there is no {path}");
        if (ScenePlace.InWindow(widget) is not { } place)
            throw Line.Fault($"{path} is not in the window");
        if (Sight.WidgetAt(place) is var top && top?.GetInParents<Canvas>()?.Root != widget.GetInParents<Canvas>()!.Root)
            throw Line.Fault($"a finger on {path} meets {top?.Path ?? "nothing"}");
        return place;
    }

    private void Tap(Vector2 place)
    {
        session.Hand.Tap(place);
        Taps++;
    }

    private void Stroke(Vector2[] places)
    {
        var events = session.Hand.Events;
        events.MoveMouse(places[0]);
        events.PressMouse();
        session.Frame();
        foreach (var (from, to) in places.Zip(places[1..]))
        {
            var steps = 1 + (int)(Vector2.Distance(from, to) / Stride);
            for (var step = 1; step <= steps; step++)
            {
                events.MoveMouse(Vector2.Lerp(from, to, (float)step / steps));
                session.Frame();
            }
        }

        session.Hand.LetGo(0);
        Strokes++;
    }
}
