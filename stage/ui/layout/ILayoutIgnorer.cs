namespace Stage;

/// <summary>A component that can take its object out of the parent's layout.</summary>
public interface ILayoutIgnorer
{
    bool IgnoresLayout { get; }
}
