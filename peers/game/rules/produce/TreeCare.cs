namespace Peers.Game.Rules;

/// <summary>How a tree that no longer bears gets a second life: somebody else has to look after it, once.</summary>
public enum TreeCare
{
    None = 0,
    Asked = 1,
    Given = 2,
    Accepted = 3,
}
