namespace Plotmere;

/// <summary>Kinds of map layers.</summary>
public enum BlockType
{
    None,
    Fixed,
    FixedBuild,
    ExpansionLand,
    ExpansionTree,
    Normal,
}
