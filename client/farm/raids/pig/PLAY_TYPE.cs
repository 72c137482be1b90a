namespace BrixGame;

/// <summary>The pig's flights: the rows of <see cref="ConfPigAttackPath"/>.</summary>
public enum PLAY_TYPE
{
    Null,
    Appear,
    Ak_Centre,
    Ak_Left,
    Ak_Right,
    Ak_Centre_Failed,
    Ak_Left_Failed,
    Ak_Right_Failed,
    Ak_Centre_Shield,
    Ak_Left_Shield,
    Ak_Right_Shield,
}
