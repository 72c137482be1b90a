using System.Text.Json;
using Peers.Game;
using Peers.Game.Neighbours;
using Stage;
using static Peers.LoginService;

namespace Peers;

/// <summary>
/// The accounts that the owner of the farms keeps on his device. They follow from the farms and the login key, so neither a
/// lost list nor a lost key costs him a farm.
/// </summary>
public sealed class KeptAccounts(string file, LoginTokens logins)
{
    /// <summary>
    /// Makes the list fit the key, or writes it anew from the farms if it names none of them. What it replaces stays beside it. Answers
    /// whether farms had lost it.
    /// </summary>
    public bool Mend(FarmStore store)
    {
        List<Credentials>? kept = Read();
        List<string> farms = [.. store.Accounts().Except(Neighbour.All.Select(neighbour => neighbour.Account))];
        bool isLost = kept is null || farms.Count > 0 && !kept.Exists(one => farms.Contains(one.Account));
        List<string> accounts = isLost ? farms : [.. kept!.Select(one => one.Account)];
        List<Credentials> fitting = [.. accounts.Select(account => new Credentials(account, logins.SecretOf(account)))];
        if (kept?.SequenceEqual(fitting) == true)
            return false;

        if (File.Exists(file))
            File.Copy(file, file + ".old", overwrite: true);
        PrivateFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(fitting, JsonSerializerOptions.Web), overwrite: true);
        return isLost && fitting.Count > 0;
    }

    /// <summary>Null when it is damaged, and empty before the first login.</summary>
    private List<Credentials>? Read()
    {
        try
        {
            List<Credentials>? kept = File.Exists(file) ? JsonSerializer.Deserialize<List<Credentials>>(File.ReadAllBytes(file), JsonSerializerOptions.Web) : [];
            return kept?.TrueForAll(one => one is { Account.Length: > 0 }) == true ? kept : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
