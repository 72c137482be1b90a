namespace BrixGame;

/// <summary>The tabs of the store. Their numbers are the products' kinds.</summary>
public enum PAY_CHARGE_PANEL_TYPE
{
    Diamond = 1,
    Gold = 2,
}
