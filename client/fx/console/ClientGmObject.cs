namespace BrixGame;

/// <summary>The base of the game master's commands that run in the client.</summary>
public class ClientGmObject
{
    public virtual void Do()
    {
    }
}
