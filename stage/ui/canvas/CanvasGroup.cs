namespace Stage;

/// <summary>Fades, blocks or frees everything below its object at once.</summary>
public sealed class CanvasGroup : Behaviour
{
    /// <summary>Multiplies the alpha of all graphics; values above 1 make pale ones stronger.</summary>
    public float Alpha { get; set => Set(ref field, value); } = 1;

    /// <summary>Whether controls react.</summary>
    public bool IsInteractable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (IsActive)
                ShowStates();
        }
    } = true;

    /// <summary>Whether graphics stop touches; otherwise what lies behind gets them.</summary>
    public bool BlocksTouches { get; set => Set(ref field, value); } = true;

    protected internal override void OnEnable()
    {
        Mark();
        if (!IsInteractable)
            ShowStates();
    }

    protected internal override void OnDisable()
    {
        Mark();
        if (!IsInteractable)
            ShowStates();
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsActive)
            Mark();
    }

    private void ShowStates()
    {
        foreach (var control in SceneObject.GetAllInChildren<Control>())
            control.ShowState();
    }

    private void Mark() => GetInParents<Canvas>(includeInactive: true)?.MarkTree();
}
