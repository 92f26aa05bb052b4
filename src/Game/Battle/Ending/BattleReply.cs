namespace Ostrel.Game.Battle.Ending;

/// <summary>What the server answers to the end of a battle: without it nobody knows what was won.</summary>
public sealed class BattleReply
{
    /// <summary>It is there, or will never come.</summary>
    public bool IsSettled { get; private set; }

    /// <summary>No answer has come, and the player was told so.</summary>
    public bool IsLost { get; private set; }

    /// <summary>The server does not count the victory that the player has seen.</summary>
    public bool IsVictoryRefused { get; set; }

    /// <summary>What the battle has brought; nothing until the server has answered.</summary>
    public ChestData Chest { get; private set; } = new();

    /// <summary>Null: no answer.</summary>
    public void Settle(ActionResponse? response)
    {
        if (IsSettled) return;
        IsSettled = true;
        IsLost = response is null;
        Chest = ChestData.CreateData(response);
    }

    /// <summary>Covers the screen until the answer is there; whoever stops waiting uncovers it.</summary>
    public IEnumerator<Wait> Await()
    {
        if (IsSettled) yield break;
        using (new Cover()) yield return Wait.Until(() => IsSettled);
    }
}
