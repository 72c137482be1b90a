namespace Peers.Game.Rules;

/// <summary>Why a wish is not granted. The numbers are those of the texts that tell the player.</summary>
public enum Refusal
{
    None = 0,
    NotEnough = 10101,
    NoCoins = 10102,
    NoDiamonds = 10103,
    GranaryFull = 10104,
    GoodsFull = 10105,
    NotReady = 10106,
    LevelTooLow = 10107,
    NoRoom = 10108,
    TooMany = 10109,
    BadName = 10110,
    NoCard = 10114,
    NoTries = 10115,
    NothingToRaid = 10116,
    UnknownKey = 10412,
    TooFast = 10414,
    NameTaken = 10111,
    NoDeveloper = 10120,
    BadCommand = 10121,

    /// <summary>The client asks for what it should not even offer. The player reads nothing.</summary>
    Impossible = -1,
}
