namespace Ostrel.Logic.Player;

/// <summary>Which parts of the game are open to the player. Each waits for a level or a mission.</summary>
public static class Unlocks
{
    extension(IUser user)
    {
        /// <summary>One trophy is enough, whatever else is asked for.</summary>
        public bool IsArenaUnlocked => user.GetTrophies(user.MainArena) > 0 || user.Fulfils(Globals(user).ArenaLockedLevelOrMission);

        /// <summary>Whoever is in a clan stays in it.</summary>
        public bool IsClanUnlocked => !string.IsNullOrEmpty(user.ClanKey) || user.Fulfils(Globals(user).ClanLockedLevelOrMission);

        public bool AreEventsUnlocked => user.Fulfils(Globals(user).EventsLockedLevelOrMission);

        public bool AreQuestsUnlocked => user.Fulfils(Globals(user).QuestsLockedLevelOrMission);

        public bool AreSkinsUnlocked => user.Fulfils(Globals(user).OstrelSkinsLockedLevelOrMission);

        public bool Fulfils(Requirement requirement) => user.Data.Utils.FulFillRequirements(requirement, user);
    }

    private static Globals Globals(IUser user) => user.Data.Globals;
}
