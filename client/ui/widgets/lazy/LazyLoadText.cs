using Stage;

namespace BrixGame;

/// <summary>A text whose font is named, and whose words are translated when it is first shown.</summary>
public class LazyLoadText : Text, ILazyLoader
{
    private readonly AssetSlot<Font> slot;

    public LazyLoadText() => slot = new AssetSlot<Font>(font => Font = font) { IsTaken = () => Font };

    /// <summary>What every text said before it was translated.</summary>
    [ForScripts]
    public static Dictionary<LazyLoadText, string> AllLazyLoadTextLoader { get; set; } = [];

    public string FontName { get => slot.Name; set => slot.Rename(value, IsActive); }

    /// <summary>Whether the text is still to be translated.</summary>
    public bool NeedCheckText;

    /// <summary>What it said before that. A copy of a translated text knows it too, or it would keep its language.</summary>
    [TemplateValue]
    private string? authored;

    public void Reload() => slot.Reload();

    protected override void OnEnable()
    {
        base.OnEnable();
        Translate();
        slot.Check();
        LazyLoaders.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        LazyLoaders.Remove(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        AllLazyLoadTextLoader.Remove(this);
        slot.Close();
    }

    private void Translate()
    {
        var isNew = NeedCheckText;
        if (isNew)
            (NeedCheckText, authored) = (false, Content);
        if (authored is not null)
            AllLazyLoadTextLoader.TryAdd(this, authored);
        if (isNew)
            BrixGUITools.OnActChangeTemplateTextLanguage?.Invoke(this);
    }
}
