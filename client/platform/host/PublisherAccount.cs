namespace BrixGame;

/// <summary>What the publisher tells of an account at its login.</summary>
/// <param name="IsBound">Whether it is bound to the platform on which the player has friends.</param>
/// <param name="RecoveryCode">Behind the player's number, it is the key that finds the farm again.</param>
public sealed record PublisherAccount(bool IsBound, string RecoveryCode, TranslationSettings? Translation)
{
    public static PublisherAccount Unknown { get; } = new(false, "", null);
}
