namespace Stage;

/// <summary>Places the children side by side from the left.</summary>
public sealed class HorizontalLayoutGroup : LinearLayoutGroup
{
    private protected override int Along => Axis.Horizontal;
}
