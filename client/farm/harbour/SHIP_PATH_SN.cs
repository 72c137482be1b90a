namespace BrixGame;

/// <summary>The rows of <see cref="ConfShipGoAwayPath"/>.</summary>
public enum SHIP_PATH_SN
{
    Ship_Sn = 1,
    ShipFrigate_Back_Sn = 2,
    ShipFrigate_Forward_Right_Sn = 3,
    ShipFrigate_Forward_Left_Sn = 4,
}
