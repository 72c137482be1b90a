namespace Stage;

/// <summary>The loading of one asset: its file is read on a worker, what it needs is loaded, then it is made on the main thread.</summary>
internal sealed class AssetLoad(Bundle bundle, BundleEntry entry, bool asSprite)
{
    private readonly List<AssetLoad> waitsFor = [];
    private readonly bool wasOpen = bundle is { IsOpen: true };
    private bool isRunningNow;

    public Request<StageObject> Request { get; } = new();

    /// <summary>Sprites and clips are parts of pictures and models, which are loaded as assets of their own.</summary>
    private bool IsPart => asSprite || entry.Clip is not null;

    /// <summary>The bundle was closed under way, as when a scene is left: the asset is not wanted any more.</summary>
    private bool IsCalledOff => wasOpen && !bundle.IsOpen;

    public void Start()
    {
        if (IsPart)
            Continue(MakePart(), inline: false);
        else
            Tasks.Start(() =>
            {
                var read = Read();
                Tasks.Post(() => Continue(read, inline: false));
            });
    }

    /// <summary>Does all of it before the call returns, also when a worker is at it already.</summary>
    public void RunNow()
    {
        if (isRunningNow)
            return;
        isRunningNow = true;
        Continue(IsPart ? MakePart() : Read(), inline: true);
        isRunningNow = false;
    }

    private Draft Read()
    {
        var source = $"{bundle.Name}/{entry.File}";
        try
        {
            var file = new AssetFile(entry.Name, source, bundle.Read(entry.File));
            var make = entry.Kind.Read(file);
            file.Problems.ForEach(Log.Error);
            return new Draft(file.Needs, make);
        }
        catch (Exception e)
        {
            return new Draft([], () => throw (e as AssetException ?? new AssetException(source, e.Message, e)));
        }
    }

    private Draft MakePart() => entry.Clip is { } clip ? MakeClip(clip) : MakeSprite();

    private Draft MakeClip(string name)
    {
        var model = new AssetReference(entry.File, typeof(Model), bundle.Name);
        return new Draft(
            [model],
            () =>
                Array.Find((model.Asset as Model)?.Clips ?? [], clip => clip.Name == name)
                    ?? throw new AssetException($"{bundle.Name}/{entry.File}", $"has no clip \"{name}\""));
    }

    private Draft MakeSprite()
    {
        var picture = new AssetReference(entry.File, typeof(Texture), bundle.Name);
        return new Draft([picture], () =>
        {
            var texture = (Texture)picture.Asset!;
            if (entry.InSheet is not { } place || texture is not SheetTexture sheet)
                return new Sprite(texture, entry.Name);
            sheet.SpriteCount++;
            return new Sprite(sheet, place.Area, place.Pivot, place.PixelsPerUnit, place.Border, entry.Name);
        });
    }

    /// <summary>Gets what the asset needs, and makes it when all is there.</summary>
    private void Continue(Draft draft, bool inline)
    {
        if (Request.IsDone)
            return;
        if (IsCalledOff && draft.Needs.Count > 0)
        {
            Fail($"{bundle.Name}/{entry.File}: the bundle was closed");
            return;
        }
        var missing = 1;
        foreach (var need in draft.Needs)
        {
            var load = Assets.Load(bundle, need.Name, need.Type, inline, need.Place);
            // Assets that need each other get hold of each other a little later.
            if (!load.Request.IsDone && !load.IsWaitingFor(this))
            {
                missing++;
                waitsFor.Add(load);
                load.Request.Then(done => Arrive(need, done));
            }
            else
                load.Request.Then(done => need.Asset = done.Result);
        }
        Arrive(null, null);

        void Arrive(AssetReference? need, Request<StageObject>? done)
        {
            if (need is not null)
                need.Asset = done!.Result;
            if (--missing == 0)
                Finish(draft.Make);
        }
    }

    private void Finish(Func<StageObject> make)
    {
        waitsFor.Clear();
        if (Request.IsDone)
            return;
        StageObject asset;
        try
        {
            asset = make();
        }
        catch (Exception e)
        {
            Fail(e is AssetException ? e.Message : $"{bundle.Name}/{entry.File}: {e.Message}");
            return;
        }
        Request.Finish(asset);
    }

    public void Fail(string reason)
    {
        if (!IsCalledOff)
            Log.Error(reason);
        Request.Finish(Placeholders.Make(asSprite ? typeof(Sprite) : entry.Kind.Type, entry.Name), reason);
    }

    private bool IsWaitingFor(AssetLoad other) => this == other || waitsFor.Exists(load => load.IsWaitingFor(other));

    private readonly record struct Draft(List<AssetReference> Needs, Func<StageObject> Make);
}
