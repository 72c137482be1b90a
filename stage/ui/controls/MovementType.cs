namespace Stage;

/// <summary>What happens when a scroll rect's content is pulled past its end.</summary>
public enum MovementType
{
    /// <summary>It goes on for ever.</summary>
    Unrestricted,

    /// <summary>It gives way less and less, and springs back.</summary>
    Elastic,

    /// <summary>It stops.</summary>
    Clamped,
}
