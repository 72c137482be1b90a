namespace BrixGame;

/// <summary>The two halves of a voyage.</summary>
public enum SHIPING_TYPE
{
    GO_AWAY,
    GO_BACK,
}
