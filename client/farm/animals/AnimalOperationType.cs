namespace BrixGame;

/// <summary>What can be done with an animal.</summary>
public enum AnimalOperationType
{
    Feed = 0,
    Speed = 1,
    Reward = 2,
}
