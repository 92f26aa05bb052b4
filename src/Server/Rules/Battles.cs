using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Rules;

/// <summary>What all kinds of battles share: beginning, judging, and what counts for quests.</summary>
internal static class Battles
{
    /// <summary>What the strongest blows and spells are by the table of their cards' level, with all that perks can add.</summary>
    private const int StrongestBlow = 30;

    /// <summary>How far the clocks of battles and of the server may come apart.</summary>
    public const int Patience = 30_000;

    /// <summary>Opens a battle and answers its battlefield. One that is still open counts as lost.</summary>
    /// <param name="opponent">None against the computer's own team.</param>
    public static T Begin<T>(
        this Visit visit, BattleKind kind, string place, Mission battlefield, int teamIndex, UserInfo? opponent, BattleRequest rules, T response, List<string>? hunters = null, long id = 0)
        where T : BattleStartResponse
    {
        visit.AbandonBattle();
        if (teamIndex < 0 || teamIndex >= visit.Units.Teams.Count || visit.Units.Teams[teamIndex].Count == 0)
            throw new ImpossibleRequestException("This deck is empty.");
        visit.Units.TeamIndex = teamIndex;
        var (deck, formulas) = (visit.Deck(teamIndex).ToList(), visit.Data.Utils);
        visit.Memory.Battle = new OpenBattle(
            kind, place, deck.ConvertAll(card => card.TypeId), hunters ?? [], id, visit.Now,
            opponent is null ? battlefield.EnemyTeam?.Health ?? 0 : formulas.GetAvatarHealth(opponent.LastKnownLevel, formulas.SelectBattleSettings(rules)),
            deck.Max(card => formulas.ScaleSkillAttack(card.Level, StrongestBlow, visit.Data.Units[card.TypeId].Rarity)));
        response.MissionTemplate = battlefield.Id;
        response.EnvSetup = new MissionEnvSetup { EnvironmentId = battlefield.EnvironmentId, EnvMissionId = battlefield.Id, Length = battlefield.Length };
        return response;
    }

    /// <summary>A battle that was never finished is lost: in the arena that costs trophies.</summary>
    /// <returns>How many.</returns>
    public static int AbandonBattle(this Visit visit)
    {
        var lost = 0;
        if (visit.Memory.Battle is { Kind: BattleKind.Arena, Place: var arena })
        {
            lost = -visit.LoseTrophies(arena);
            visit.Memory.Candidates.Remove(arena);
        }
        visit.Memory.Battle = null;
        return lost;
    }

    /// <summary>Closes the open battle by its record.</summary>
    public static Verdict Judge(this Visit visit, BattleKind kind, string place, MissionRecordData record, BattleRequest rules)
    {
        if (visit.Memory.Battle is not { } battle || battle.Kind != kind || battle.Place != place)
            throw new ImpossibleRequestException("No such battle was begun.");
        visit.Memory.Battle = null;

        var data = visit.Data;
        // The first lessons hand out cards that the player does not own yet.
        var isLesson = kind == BattleKind.Mission && data.Missions[place].League == 0;
        // Testers hurry. While a battle was fought the clock may have been set; then it proves nothing.
        var hadTime = visit.Passes(Experimentation.CheatEnabled) || visit.TakeTime(battle.Began, Math.Max(0, record.Events.LastOrDefault()?.Time ?? 0)) || visit.Now < battle.Began;
        var verdict = !hadTime ? Verdict.Forged
            : Verdict.Of(record, isLesson ? battle with { Deck = [.. data.Units.Keys], LargestHit = int.MaxValue } : battle, data.Utils.SelectBattleSettings(rules), data);
        visit.Count(verdict, battle.Deck);
        return verdict;
    }

    /// <summary>Takes the time of a battle. They come one after the other, so none can use that of another.</summary>
    /// <param name="began">When it did, at the earliest.</param>
    /// <param name="length">In milliseconds of the battle.</param>
    /// <returns>Whether there was enough.</returns>
    public static bool TakeTime(this Visit visit, long began, long length)
    {
        var (end, latest) = (Math.Max(began, visit.Memory.FoughtUntil) + length / visit.BattleSpeed, visit.Now + Patience);
        visit.Memory.FoughtUntil = Math.Min(end, latest);
        return end <= latest;
    }

    /// <summary>What was done in a battle counts for quests, however it ended.</summary>
    public static void Count(this Visit visit, Verdict verdict, List<string> deck)
    {
        var data = visit.Data;
        visit.Progress.MinionsKilled += verdict.Kills.Count;
        foreach (var unit in verdict.Kills.Where(data.Units.ContainsKey).Select(id => data.Units[id]))
        {
            visit.Count(TaskType.killedMinion, 1, id => id == unit.Id);
            visit.Count(TaskType.killedMinionInFaction, 1, faction => faction == unit.Faction);
            visit.Count(TaskType.killedMinionType, 1, type => type == unit.UnitType);
            visit.Count(TaskType.killedMinionRanged, 1, ranged => (ranged == "true") == unit.Ranged);
        }
        foreach (var card in verdict.CardsUsed.Where(id => data.Units[id].IsSpell))
            visit.Count(TaskType.useSpell, 1, spell => spell == card);
        if (verdict.Won)
        {
            visit.CountDeck(deck, Rarities.Common, TaskType.winMatchWithCommon);
            visit.CountDeck(deck, Rarities.Rare, TaskType.winMatchWithRare);
            visit.CountDeck(deck, Rarities.Epic, TaskType.winMatchWithEpic);
            visit.CountDeck(deck, Rarities.Legendary, TaskType.winMatchWithLegendary);
            visit.CountDeck(deck, Rarities.Ultimate, TaskType.winMatchWithUltimate);
        }
    }

    /// <summary>Lets the reward be doubled once, in the way that is named.</summary>
    public static void MakeDoublable(this Visit visit, string doubling, Reward reward)
    {
        visit.Property.DoublableReward = reward;
        visit.Memory.Doublable = doubling;
    }

    /// <summary>The experience of a won battle grows with the player's league.</summary>
    public static int ExperienceOfVictory(this Visit visit)
    {
        var rows = visit.Data.PvpMissionRewards;
        return rows.Count == 0 ? 0 : rows[Math.Min(visit.HighestLeague, rows.Count - 1)].OstrelXp;
    }

    public static int LoseTrophies(this Visit visit, string arena)
    {
        // A loss costs two thirds of what a win brings.
        var loss = Math.Min(visit.Match.Trophies.GetValueOrDefault(arena), visit.League(arena).TrophyReward * 2 / 3);
        visit.AddTrophies(arena, -loss);
        visit.Memory.Defeats++;
        visit.FollowTrophies(arena);
        return -loss;
    }

    public static LeagueDefinition League(this Visit visit, string arena) =>
        visit.Data.Leagues[arena][visit.Match.LeagueIndexes.GetValueOrDefault(arena)];

    private static void CountDeck(this Visit visit, List<string> deck, string rarity, TaskType type)
    {
        var cards = deck.Count(id => visit.Data.Units[id].Rarity == rarity);
        visit.Count(type, 1, amount => int.TryParse(amount, out var needed) && cards >= needed);
    }
}
