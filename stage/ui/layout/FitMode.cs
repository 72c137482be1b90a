namespace Stage;

/// <summary>How a fitter sizes one axis of its object.</summary>
public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}
