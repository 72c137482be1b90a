namespace BrixGame;

/// <summary>A product as the store describes and prices it.</summary>
[ForScripts]
public class PaymentSkuDetails
{
    public string PId { get; set; } = "";

    /// <summary>The price as the store writes it, currency included.</summary>
    public string Price { get; set; } = "";

    public string Title { get; set; } = "";

    public string Description { get; set; } = "";
}
