using Dapper;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>Ways from one profile to another.</summary>
internal sealed partial class Society
{
    public Account? FindAccount(string key) => store.FindAccount(key);

    /// <summary>A profile for somebody who has none yet; it begins when he comes.</summary>
    public Account OpenAccount()
    {
        var account = Account.Create();
        store.Save(account, "");
        return account;
    }

    /// <summary>The account with this public id, if the token is its secret. It may have been given up.</summary>
    public Account? Recover(string id, string token) =>
        store.ExecuteScalar<string>("SELECT key FROM people WHERE id = @id AND NOT made_up UNION ALL SELECT player FROM friends_left WHERE id = @id", new { id }) is { } key
            && store.FindAccount(key) is { } account && account.Admits(token) ? account : null;

    /// <summary>Nobody meets the player any more, in rankings or elsewhere. Should he come back, he is there again.</summary>
    public void Forget(Visit visit)
    {
        store.Execute(
            """
            INSERT OR REPLACE INTO friends_left (id, player) SELECT id, key FROM people WHERE key = @Key;
            DELETE FROM people WHERE key = @Key;
            DELETE FROM event_scores WHERE player = @Key;
            """, new { visit.Key });
        visit.IsGivenUp = true;
    }
}
