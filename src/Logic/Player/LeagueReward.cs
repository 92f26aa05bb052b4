using System.Text.Json;

namespace Ostrel.Logic.Player;

/// <summary>The reward of a league just reached, kept on the device until it was shown.</summary>
public sealed class LeagueReward : Serializable
{
    /// <summary>The device key; its presence is the signal to show the reward.</summary>
    public const string Key = "LeagueReward";

    public Reward? Reward { get; set; }

    public LeagueReward() { }

    public LeagueReward(Reward reward) => Reward = reward;

    public string Serialize() => JsonSerializer.Serialize(Reward);

    public void Init(string text) => Reward = text.Length == 0 ? null : JsonSerializer.Deserialize<Reward>(text);
}
