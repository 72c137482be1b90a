namespace BrixGame;

/// <summary>The list from which the target of a raid was picked.</summary>
public enum PET_FRIEND_TYPE
{
    Friend = 1,
    Revenge = 2,
    Null = 3,
}
