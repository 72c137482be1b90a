namespace BrixGame;

/// <summary>What the publisher tells of an account at its login.</summary>
/// <param name="IsBound">Whether it is bound to the platform on which the player has friends.</param>
/// <param name="RecoverySecret">What the key to its farm is made from. It is never shown.</param>
public sealed record PublisherAccount(bool IsBound, string RecoverySecret, TranslationSettings? Translation)
{
    public static PublisherAccount Unknown { get; } = new(false, "", null);

    /// <summary>Without the secret.</summary>
    public override string ToString() => nameof(PublisherAccount);
}
