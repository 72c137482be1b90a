namespace Stage;

/// <summary>Base of what a player operates: shows whether it is pressed, selected or switched off.</summary>
public abstract class Control : Behaviour, IPressHandler, IReleaseHandler, ISelectHandler, IDeselectHandler
{
    private bool isPressed, isSelected;
    private Sprite? normalSprite;

    /// <summary>The control's own switch; groups above it have one too.</summary>
    public bool IsInteractable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ShowState();
        }
    } = true;

    public ControlLook Look { get; set; } = ControlLook.Color;

    /// <summary>The graphic that shows the state; the object's own unless set.</summary>
    public Graphic? Target { get => field is { IsDestroyed: false } ? field : Get<Graphic>(); set; }

    public ControlColors Colors
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = new();

    public Sprite? PressedSprite { get; set; }

    public Sprite? SelectedSprite { get; set; }

    public Sprite? DisabledSprite { get; set; }

    /// <summary>Whether the control reacts: neither it nor a group above it is switched off.</summary>
    public bool CanInteract
    {
        get
        {
            if (!IsInteractable)
                return false;
            for (var at = SceneObject; at is not null; at = at.Parent)
            {
                if (at.Get<CanvasGroup>() is { IsActive: true, IsInteractable: false })
                    return false;
            }
            return true;
        }
    }

    public ControlState State =>
        !CanInteract ? ControlState.Disabled
        : isPressed ? ControlState.Pressed
        : isSelected ? ControlState.Selected
        : ControlState.Normal;

    public virtual void OnPress(PointerEvent e)
    {
        if (!CanInteract)
            return;
        Pointers.Select(SceneObject);
        isPressed = true;
        ShowState();
    }

    public virtual void OnRelease(PointerEvent e)
    {
        isPressed = false;
        ShowState();
    }

    public virtual void OnSelect()
    {
        isSelected = true;
        ShowState();
    }

    public virtual void OnDeselect()
    {
        isSelected = false;
        ShowState();
    }

    protected internal override void OnEnable() => ShowState(atOnce: true);

    protected internal override void OnDisable()
    {
        isPressed = isSelected = false;
        ShowState(atOnce: true);
        if (Pointers.Selected == SceneObject)
            Pointers.Select(null);
    }

    /// <summary>Gives the target the colour or sprite of the present state.</summary>
    internal void ShowState(bool atOnce = false)
    {
        if (!IsCreated || Target is not { } target)
            return;
        var state = State;
        if (Look == ControlLook.Color)
            TintFades.Start(target, Colors[state], atOnce ? 0 : Colors.FadeTime);
        if (Look != ControlLook.Sprite || target is not Image image)
            return;
        // Whoever gives the image another sprite means the normal one.
        if (image.Sprite != PressedSprite && image.Sprite != SelectedSprite && image.Sprite != DisabledSprite)
            normalSprite = image.Sprite;
        image.Sprite = state switch
        {
            ControlState.Pressed => PressedSprite,
            ControlState.Selected => SelectedSprite,
            ControlState.Disabled => DisabledSprite,
            _ => null,
        } ?? normalSprite;
    }
}
