namespace BrixGame;

/// <summary>A plot on which crops grow.</summary>
public class Block : Building
{
    public bool CanSowing => true;

    public bool CanReward => false;

    public bool CanSpeed => false;
}
