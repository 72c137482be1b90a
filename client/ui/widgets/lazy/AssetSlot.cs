using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>A place for one asset that is asked for by name, shown when it comes, and given back when it is not wanted any more.</summary>
public abstract class AssetSlot
{
    private readonly Action<string, StageObject?> arrive;
    private (string Name, StageObject Asset)? held;

    // The name on its way. It blocks no other: a name that no bundle has may never be answered.
    private string asked = "";
    private bool isClosed;

    protected AssetSlot() => arrive = Arrive;

    /// <summary>Whether there is anything that could show the asset; without it, none is asked for.</summary>
    public Func<bool>? IsWanted { get; init; }

    /// <summary>Whether the target shows something of its own, which a template or the game has put there.</summary>
    public Func<bool>? IsTaken { get; init; }

    /// <summary>Called with every answer, whether it is still wanted or not.</summary>
    public Action<string, StageObject?>? Arriving { get; init; }

    /// <summary>Called when the request for the present name was answered, well or not.</summary>
    public Action? Answered { get; init; }

    public string Name { get; private set; } = "";

    public bool IsFilled => held is var (_, asset) && asset && asset is not Sprite { Texture.IsDestroyed: true };

    public bool IsLoading => asked.Length > 0 && asked == Name;

    /// <summary>Gives back what is shown, and takes another name.</summary>
    /// <param name="loads">Whether the new asset is asked for at once.</param>
    public void Rename(string? name, bool loads)
    {
        if (Name.Length > 0 && Name != (name ?? ""))
        {
            Release();
            // What stood for the old name must not keep the new one from being loaded.
            if (IsTaken?.Invoke() == true)
                Show(null);
        }

        Name = name ?? "";
        if (loads)
            Load();
    }

    /// <summary>Asks for the asset, unless it is there or on its way.</summary>
    public void Load()
    {
        if (isClosed || Name.Length == 0 || IsLoading || IsFilled || IsWanted?.Invoke() == false || BrixGUITools.GetAssetAction is not { } ask)
            return;
        asked = Name;
        Show(null);
        ask(Name, arrive, LoadPriority.Prior);
    }

    /// <summary>Asks for the asset if the target has nothing to show.</summary>
    public void Check()
    {
        if (IsTaken?.Invoke() != true)
            Load();
    }

    /// <summary>Asks once more for what has not come: a change of scenes drops requests.</summary>
    public void Reload()
    {
        asked = "";
        Check();
    }

    /// <summary>Takes the answer to a request, which others may have made as well.</summary>
    public void Arrive(string name, StageObject? asset)
    {
        Arriving?.Invoke(name, asset);
        if (asked == name)
            asked = "";
        if (isClosed || name != Name)
        {
            GiveBack(name, asset);
            Load();
            return;
        }

        if (asset is not null && Show(asset))
        {
            var last = held;
            held = (name, asset);
            if (last is var (lastName, lastAsset))
                GiveBack(lastName, lastAsset);
        }
        else
        {
            GiveBack(name, asset);
        }

        Answered?.Invoke();
    }

    /// <summary>Gives the asset back.</summary>
    public void Release()
    {
        if (held is not var (name, asset))
            return;
        held = null;
        Show(null);
        GiveBack(name, asset);
    }

    /// <summary>Gives the asset back, and whatever may still come.</summary>
    public void Close()
    {
        isClosed = true;
        Release();
    }

    /// <summary>Shows the asset, if it is of the right kind; nothing stands for the placeholder.</summary>
    protected abstract bool Show(StageObject? asset);

    private static void GiveBack(string name, StageObject? asset)
    {
        if (asset is not null)
            BrixGUITools.ReleaseAssetAction?.Invoke(name, asset);
    }
}
