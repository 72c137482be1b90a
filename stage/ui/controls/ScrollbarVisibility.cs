namespace Stage;

/// <summary>When a scroll rect shows a scrollbar.</summary>
public enum ScrollbarVisibility
{
    Permanent,

    /// <summary>Only while the content does not fit.</summary>
    AutoHide,

    /// <summary>Likewise, and the view takes the bar's room while it is hidden.</summary>
    AutoHideAndExpandViewport,
}
