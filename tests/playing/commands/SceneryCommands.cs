using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Playing;

/// <summary>Watches the weather, and what the things of a level do.</summary>
internal sealed class SceneryCommands(PlaySession session)
{
    private static readonly Dictionary<string, Func<Renderer, bool>> states = new()
    {
        ["drawn"] = static renderer => renderer.Enabled,
        ["culled"] = static renderer => !renderer.Enabled,
        ["transparent"] = static renderer => renderer.SharedMaterial!.Shader.Name.Contains("Transparent"),
        ["solid"] = static renderer => !renderer.SharedMaterial!.Shader.Name.Contains("Transparent"),
        ["dark"] = static renderer => renderer.SharedMaterial!.GetFloat("lightTest") > 1,
        ["lit"] = static renderer => renderer.SharedMaterial!.GetFloat("lightTest") == 1,
    };

    /// <summary>Waits until an object's first renderer is in that state.</summary>
    [Command(2, 3)]
    public void Is(PlayLine line)
    {
        var renderer = Find(line).GetInChildren<Renderer>() ?? throw line.Fault("it shows nothing");
        var isSo = states.GetValueOrDefault(line.Words[1]) ?? throw line.Fault($"the states are {string.Join(", ", states.Keys)}");
        session.WaitFor(line, () => isSo(renderer), static () => "it is not", line.Value(2, 0.5f));
    }

    /// <summary>Waits until an object is at x and z, or as near as a third number allows.</summary>
    [Command(3, 4)]
    public void At(PlayLine line)
    {
        var (thing, place) = (Find(line).Transform, new Vector3(line.SignedValue(1), 0, line.SignedValue(2)));
        session.WaitFor(line, () => Vector3.Distance(thing.Position.Flat(), place) <= line.Value(3, 0.3f), () => $"it is at {thing.Position}");
    }

    /// <summary>An object must move or turn within that time.</summary>
    [Command(2)]
    public void Moves(PlayLine line)
    {
        var thing = Find(line).Transform;
        var (place, turn) = (thing.Position, thing.Rotation);
        session.WaitFor(line, () => Vector3.Distance(place, thing.Position) > 0.05f || Rotations.Angle(turn, thing.Rotation) > 2, static () => "it rests", line.Value(1));
    }

    /// <summary>Waits until a sound plays, or with "off" until it has ended.</summary>
    [Command(1, 2)]
    public void Sounds(PlayLine line) => session.WaitFor(
        line,
        () => SceneObject.FindAll<AudioClipLoader>().Exists(loader => loader.ResName == line.Words[0] && loader.AudioSource is { IsPlaying: true }) != line.Words is [_, "off"],
        static () => "it is not so");

    /// <summary>Turns the camera once around the hero in that time. Parts must be culled meanwhile, and none of them in sight.</summary>
    [Command(1)]
    public void Sweep(PlayLine line)
    {
        var (camera, frames) = (Camera.Main!, (int)(line.Value(0) * Time.TargetFrameRate));
        var parts = SceneObject.Find("LODROOTS")!.GetAllInChildren<MeshRenderer>();
        var hasCulled = false;
        for (var frame = 0; frame < frames; frame++)
        {
            BrixRoot.BrixCamera.Angle += MathF.Tau / frames;
            session.Frame();
            hasCulled |= parts.Exists(static part => !part.Enabled);
            if (parts.Find(part => !part.Enabled && IsInSight(part, camera)) is { } missing)
                throw line.Fault($"{missing.Name} is missing in frame {frame}");
        }

        if (!hasCulled)
            throw line.Fault("nothing was culled");
    }

    /// <summary>The albums hold so many photos, each as large as the window.</summary>
    [Command(1)]
    public void Photos(PlayLine line)
    {
        var files = Directory.GetFiles(Path.Combine(Folders.Data, "albums"), "Screenshot*.png", SearchOption.AllDirectories);
        var whole = files.Count(static file => Pictures.Decode(File.ReadAllBytes(file), file) is var photo && new Vector2(photo.Width, photo.Height) == Screen.Size);
        if (whole != line.Value(0))
            throw line.Fault($"there are {whole}");
    }

    private static SceneObject Find(PlayLine line) => SceneObject.Find(line.Words[0]) ?? throw line.Fault("there is no such object");

    private static bool IsInSight(MeshRenderer part, Camera camera) => camera.Frustum.Overlaps(part.Bounds) && part.Mesh!.Vertices
        .Select(part.Transform.ToWorldPoint)
        .Where(corner => camera.WorldToViewport(corner) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 })
        .Any(corner => !Physics.CastLine(camera.Transform.Position, corner, out var hit, 1 << LayerDef.COLLIDER) || hit.SceneObject.Parent == part.SceneObject);
}
