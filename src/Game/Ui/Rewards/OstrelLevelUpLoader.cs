namespace Ostrel.Game.Ui.Rewards;

/// <summary>Reckons what the player has gained with his new level.</summary>
public static class OstrelLevelUpLoader
{
    /// <param name="user">The player, who has it all already.</param>
    /// <param name="fromLevel">Where he stood before; -1 is the level below.</param>
    public static DataForUpgrade Load(IUser user, int fromLevel)
    {
        var rows = user.Data.UserLevels;
        var before = Math.Clamp(fromLevel == -1 ? user.Level - 1 : fromLevel, 1, user.Level);
        var gained = rows.Skip(before).Take(user.Level - before).ToList();
        var attacks = user.Data.CustomSettings.GetValueOrDefault(CustomSettings.Default)?.OstrelAttacks is { Enabled: true };
        return new DataForUpgrade
        {
            LevelAfter = user.Level,
            HPBefore = HealthAt(before),
            HPAddon = HealthAt(user.Level) - HealthAt(before),
            AttackBefore = attacks ? user.Data.Utils.ScaleCharacterAttack(before) : 0,
            AttackAddon = attacks ? user.Data.Utils.ScaleCharacterAttack(user.Level) - user.Data.Utils.ScaleCharacterAttack(before) : 0,
            Coins = gained.Sum(static row => row.SC),
            Gems = gained.Sum(static row => row.HC),
        };

        int HealthAt(int level) => rows[Math.Min(level, rows.Count) - 1].Health;
    }

    public sealed record DataForUpgrade
    {
        public required int LevelAfter { get; init; }

        public required int HPBefore { get; init; }

        public required int HPAddon { get; init; }

        /// <summary>0 when avatars do not strike.</summary>
        public required int AttackBefore { get; init; }

        public required int AttackAddon { get; init; }

        /// <summary>Paid out for all the levels gained, as gems are.</summary>
        public required int Coins { get; init; }

        public required int Gems { get; init; }
    }
}
