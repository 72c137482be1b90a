namespace Stage;

/// <summary>Places the children below each other from the top.</summary>
public sealed class VerticalLayoutGroup : LinearLayoutGroup
{
    private protected override int Along => Axis.Vertical;
}
