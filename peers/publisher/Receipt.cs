using Peers.Game;

namespace Peers.Publishing;

/// <summary>The publisher's word that an order is paid.</summary>
/// <param name="Product">The product's name in the store.</param>
public sealed record Receipt(string Order, string Account, string Product, string Signature = "")
{
    private const string Purpose = "receipt";

    private string Content => $"{Order}\n{Account}\n{Product}";

    public Receipt SignedWith(LoginTokens key) => this with { Signature = key.Signature(Purpose, Content) };

    public bool IsSignedWith(LoginTokens key) => LoginTokens.AreSame(key.Signature(Purpose, Content), Signature ?? "");
}
