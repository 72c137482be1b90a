namespace Stage;

/// <summary>Keeps all but one of its toggles off.</summary>
public sealed class ToggleGroup : Behaviour
{
    /// <summary>Whether a tap on the one that is on leaves none on.</summary>
    public bool AllowsNone { get; set; }

    internal List<Toggle> Members { get; } = [];

    internal bool IsAnotherOn(Toggle toggle)
    {
        foreach (var member in Members)
            if (member != toggle && member.IsOn)
                return true;
        return false;
    }

    internal void SwitchOffOthers(Toggle chosen, bool tell)
    {
        // A handler may change the group.
        foreach (var member in Members.ToArray())
        {
            if (member == chosen || !member.IsOn)
                continue;
            if (tell)
                member.IsOn = false;
            else
                member.SetSilently(false);
        }
    }
}
