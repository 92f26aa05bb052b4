using System.Security.Cryptography;
using System.Text;
using Dapper;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

// Accounts elsewhere that lead to a profile here.
internal sealed partial class Society
{
    /// <summary>Whoever has the proof is let in, so it must be one that nobody guesses.</summary>
    private const int ShortestProof = 32;

    private const int MostFriends = 50;

    /// <summary>Links the player to that account; if it has another profile already, he is asked which of the two he wants.</summary>
    /// <param name="visit">The player.</param>
    /// <param name="kind">What kind of account it is.</param>
    /// <param name="proof">Known to nobody but its owner. It is not kept itself.</param>
    /// <param name="keepCurrent">The player's choice, "True" or "False"; empty before he has made one.</param>
    public ExternalAccountLoginResponse Link(Visit visit, string kind, string proof, string keepCurrent)
    {
        if (proof.Length < ShortestProof)
            throw new ImpossibleRequestException("This proves nothing.");
        var account = SHA256.HashData(Encoding.UTF8.GetBytes($"{kind} {proof}"));
        var linked = store.ExecuteScalar<string?>("SELECT player FROM links WHERE account = @account", new { account });
        if (linked is null || linked == visit.Key || keepCurrent == "True" || Find(linked) is not { } previous || store.FindAccount(linked) is not { } there)
        {
            store.Execute("INSERT INTO links (account, kind, player) VALUES (@account, @kind, @Key) ON CONFLICT DO UPDATE SET player = @Key", new { account, kind, visit.Key });
            return new();
        }

        return keepCurrent == "False"
            ? new() { UseKey = there.Key, UseSessionKey = there.Session, LastResponseKey = (int)there.Request + 1, UserType = "old" }
            : new() { NeedsDecision = true, PreviousUserInfo = previous };
    }

    public void Unlink(Visit visit, string kind) => store.Execute("DELETE FROM links WHERE player = @Key AND kind = @kind", new { visit.Key, kind });

    /// <summary>Others who have linked an account of that kind; null for a player who has not.</summary>
    public List<UserInfo>? Friends(Visit visit, string kind) =>
        store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM links WHERE player = @Key AND kind = @kind)", new { visit.Key, kind })
            ? Query("key IN (SELECT player FROM links WHERE kind = @kind AND player <> @Key) ORDER BY trophies DESC LIMIT @MostFriends", new { visit.Key, kind, MostFriends })
            : null;
}
