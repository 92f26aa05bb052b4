/*
 * Answers requests about battles on the map and in the arena, and about the decks taken into them.
 * A battle spans two requests: a start method passes kind, place, opponent and rules to
 * visit.Begin, and the finish method passes the same kind, place and rules to visit.Judge, whose
 * verdict decides what is paid out. In between, visit.Memory holds the state: Candidates keeps the
 * opponent under a mission id or an arena, and Battle the battle that was begun. GetCandidate has
 * to fill Candidates before an arena battle can start. Rewards are rolled, completed and then
 * handed over through visit.Receive, and requests that don't fit the state end in an
 * ImpossibleRequestException.
 */
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Handlers;

/// <summary>Battles of the map and the arena, and the decks for them.</summary>
internal static class BattleMethods
{
    /// <summary>Coins of an arena victory in the first league; each further league adds as many.</summary>
    private const int CoinsPerLeague = 10;

    /// <summary>So many other people are met before anybody comes again.</summary>
    private const int LastOpponents = 8;

    /// <summary>
    /// A mission without a remembered opponent is begun with null, whereas StartArenaBattle refuses
    /// to start without one. RulesOf supplies the rules here and again in FinishMission, so both
    /// requests describe the same battle as long as the mission's definition stays the same.
    /// </summary>
    public static StartMissionResponse StartMission(Visit visit, StartMissionRequest request)
    {
        var mission = FindMission(visit, request.LevelId);
        if (!visit.Campaign.CanPlay(mission, visit.Passes(Experimentation.RepeatableMissions)))
            throw new ImpossibleRequestException($"The mission \"{mission.Id}\" is not open.");
        return visit.Begin(
            BattleKind.Mission, mission.Id, mission, request.TeamIndex, visit.Memory.Candidates.GetValueOrDefault(mission.Id), RulesOf(visit, mission), new StartMissionResponse());
    }

    /// <summary>
    /// Judges the battle and pays for a victory. Both outcomes count as a match played. A defeat
    /// ends early with an empty response and leaves the opponent in Candidates, so the next attempt
    /// meets the same one.
    /// </summary>
    public static FinishMissionResponse FinishMission(Visit visit, FinishMissionRequest request)
    {
        var mission = FindMission(visit, request.LevelId);
        var verdict = visit.Judge(BattleKind.Mission, mission.Id, request.Record, RulesOf(visit, mission));
        visit.Analytics.PveMatchesPlayed++;
        // A defeat restarts the row of victories that the winning path below counts up, so the two
        // calls belong together.
        if (!verdict.Won)
        {
            visit.Restart(TaskType.winSnakeMathcesInRow);
            return new();
        }

        visit.Memory.Candidates.Remove(mission.Id);
        visit.Progress.PveMissionsWon++;
        visit.Count(TaskType.wonMissionPVE);
        visit.Count(TaskType.winSnakeMathcesInRow);

        var chest = ChestOf(visit, mission);
        var reward = visit.Roll(chest);
        // Assigned rather than added: the experience of a victory replaces whatever the rolled
        // chest may have brought.
        reward.Experience = visit.ExperienceOfVictory();
        // The predicate narrows the count to tasks that name this chest's type.
        visit.Count(TaskType.openChestOnSnake, 1, type => type == chest.ChestType);
        // HasWon has to be asked before NoteWin records the victory, or the extras of a first win
        // would be missed. They also have to join the reward before Receive and MakeDoublable
        // below, so that they are paid out and are part of the reward kept for doubling.
        if (!visit.HasWon(mission.Id))
        {
            visit.NoteWin(mission);
            AddFirstWin(visit, mission, reward);
        }
        visit.Receive(reward);
        visit.MakeDoublable(DoubleRewardRequest.PveChest, reward);
        return new() { Reward = reward, ChestType = chest.ChestType };
    }

    /// <summary>Plays a won mission again without a battle, which has to cost something.</summary>
    public static FinishMissionResponse RepeatMission(Visit visit, DoMissionRequest request)
    {
        const int most = 10;
        var mission = FindMission(visit, request.LevelId);
        // Counts from 1 to 10 pass, 0 and 11 do not, which also bounds the loop below. The mission
        // must have been won before, and unlike a battle, a repetition brings no victory
        // experience, no first-win extras and nothing to double.
        if (request.Count is < 1 or > most || mission.Cost is { Soft: 0, Hard: 0 } || !visit.HasWon(mission.Id) || !visit.Passes(Experimentation.RepeatableMissions))
            throw new ImpossibleRequestException($"The mission \"{mission.Id}\" cannot be repeated.");
        var chest = ChestOf(visit, mission);
        var reward = new Reward();
        for (var i = 0; i < request.Count; i++)
        {
            // The cost is paid once per roll: a count of 3 at 20 coins makes three payments of 20
            // and three rolls. The rolls add up in one reward, which is received once after the
            // loop.
            visit.Pay(mission.Cost);
            reward.Add(visit.Roll(chest));
        }
        visit.Receive(reward);
        return new() { Reward = reward, ChestType = chest.ChestType };
    }

    /// <summary>
    /// Closes the current chapter of the map, opens the next one if there is one, and pays the
    /// chapter's prize.
    /// </summary>
    public static FinishMapLeagueResponse FinishChapter(Visit visit, FinishMapLeagueRequest request)
    {
        var progress = visit.Progress;
        var chapter = progress.MapLeague;
        // Chapters count from 1 and the lists from 0. For chapter 3 the prize is entry 2 of
        // MapLeagueRewards, while entry 3 of MapProgress is already chapter 4. After the last
        // chapter next is null, and the player stays where he is.
        var prize = visit.Data.MapLeagueRewards.ElementAtOrDefault(chapter - 1);
        var next = visit.Data.MapProgress.ElementAtOrDefault(chapter);
        if (prize is null || !visit.Campaign.CanFinishLeague(chapter) || !visit.Campaign.IsPortalOpen(chapter, visit.CurrentLeague))
            throw new ImpossibleRequestException($"Chapter {chapter} is not finished.");

        progress.LeaguesFinished = chapter;
        if (next is not null)
        {
            // Forgets the victories of the chapter just finished. A record whose mission is no
            // longer in the data is kept, because its chapter cannot be looked up. The local copy
            // in chapter stays valid when MapLeague is raised on the next line.
            progress.Records.RemoveAll(won => visit.Data.Missions.TryGetValue(won.MissionId, out var mission) && mission.League == chapter);
            progress.MapLeague++;
            progress.MapRegion = 1;
        }
        // A chapter without a prize chest is finished all the same; the answer is just empty.
        if (string.IsNullOrEmpty(prize.Reward))
            return new();
        var chest = visit.ScaledChest(prize.Reward);
        var reward = visit.Roll(chest);
        visit.Receive(reward);
        return new() { Reward = reward, ChestType = chest.ChestType };
    }

    /// <summary>The opponent stays the same until it is beaten or another one is paid for.</summary>
    public static GetPvpCandidateResponse GetCandidate(Visit visit, Society society, GetPvpCandidateRequest request)
    {
        var mission = request.Map ? FindMission(visit, request.MissionId ?? "") : null;
        // The two cases exclude each other: a map request needs a mission of type MapPvp, and an
        // arena request, where mission is null, needs an arena that is a key of Leagues.
        if (mission is { MissionType: not MissionTypes.MapPvp } || mission is null && !visit.Data.Leagues.ContainsKey(request.Arena))
            throw new ImpossibleRequestException($"There are no opponents in \"{request.Arena}\" for \"{request.MissionId}\".");

        // Whoever looks for the next opponent has run away from the last one, and sees at once what that costs. Other battles go on.
        if (mission is null && visit.Memory.Battle is { Kind: BattleKind.Arena })
            visit.AbandonBattle();
        var place = mission?.Id ?? request.Arena;
        var last = visit.Memory.Candidates.GetValueOrDefault(place);
        // The first opponent of a place is free. Replacing a remembered one costs an ad or the
        // replacement price, and without Refresh the remembered one is returned unchanged.
        if (last is null || request.Refresh)
        {
            if (last is not null && request.AdWatched)
                visit.UseAd();
            else if (last is not null)
                visit.PayAgain(DBUtils.GetReplacePurchase(request.Map));
            // The map gets a sparring partner for the mission, and the search is told who the last
            // one was. In the arena, somebody who has met nobody yet gets a beginner, and
            // everybody else a regular opponent. If the search yields null, Candidates and Met
            // stay as they are.
            last = mission is not null ? society.FindSparringPartner(mission, visit, last)
                : visit.Memory.Met.Count == 0 ? society.FindBeginner(visit)
                : society.FindOpponent(visit);
            if (last is not null)
                visit.Memory.Candidates[place] = last;
            if (last is not null && mission is null)
                visit.Memory.Met = [.. visit.Memory.Met.Where(key => key != last.Key).Append(last.Key!).TakeLast(LastOpponents)];
        }
        return new() { Candidate = last };
    }

    /// <summary>
    /// Needs an opponent that GetCandidate has stored under the arena. The battlefield is drawn
    /// from the map's missions, while place and rules name the arena.
    /// </summary>
    public static StartPvpMissionResponse StartArenaBattle(Visit visit, StartPvpMissionRequest request)
    {
        if (!visit.Data.Leagues.ContainsKey(request.Arena) || !visit.Memory.Candidates.TryGetValue(request.Arena, out var opponent))
            throw new ImpossibleRequestException($"There is no opponent in \"{request.Arena}\".");
        // Drawn from 1 upwards, so the id is never 0. The client gets it in the response and has
        // to send it back to FinishArenaBattle, which compares it with the battle in memory.
        var id = visit.Random.NextInt64(1, long.MaxValue);
        return visit.Begin(BattleKind.Arena, request.Arena, visit.ChooseBattlefield(), request.TeamIndex, opponent,
            new BattleRequest(BattleModes.Pvp, request.Arena, null), new StartPvpMissionResponse { PvpMissionId = id, Seed = visit.Random.Next() }, id: id);
    }

    public static FinishPvpMissionResponse FinishArenaBattle(Visit visit, Society society, FinishPvpMissionRequest request)
    {
        // The ids are compared when an arena battle is in memory; otherwise the decision is left
        // to Judge.
        if (visit.Memory.Battle is { Kind: BattleKind.Arena } battle && battle.Id != request.PvpMissionId)
            throw new ImpossibleRequestException("This is not the battle that was begun.");
        var arena = request.Arena;
        var verdict = visit.Judge(BattleKind.Arena, arena, request.Record, new BattleRequest(BattleModes.Pvp, arena, null));
        // The opponent goes after a victory, a defeat or a draw alike, so the next search in this
        // arena costs nothing. A mission's opponent, by contrast, stays after a defeat.
        visit.Memory.Candidates.Remove(arena);
        return SettleArenaBattle(visit, society, arena, verdict);
    }

    /// <summary>What a battle in the arena brings and costs, also one in real time.</summary>
    public static FinishPvpMissionResponse SettleArenaBattle(Visit visit, Society society, string arena, Verdict verdict)
    {
        visit.Analytics.PvpMatchesPlayed++;
        visit.Count(TaskType.playMissionPVP);
        visit.WithdrawInvitations("qmr://openarena");
        // A draw is settled before the check for a victory, as it would otherwise fall into the
        // branch that takes trophies.
        if (verdict.Drawn)
            return new() { Trophies = 0, NewLeagueReached = false };
        if (!verdict.Won)
            return new() { Trophies = visit.LoseTrophies(arena), NewLeagueReached = false };

        visit.Memory.Defeats = 0;
        visit.Progress.PvpMissionsWon++;
        visit.Count(TaskType.wonMissionPVP);
        var league = visit.League(arena);
        // The cast cuts off fractions: 30 trophies with a boost of 1.25 make 37.5 and count as 37.
        // The same whole number goes to the player, the task and the response.
        var trophies = (int)(league.TrophyReward * visit.Boost(LiveOpsBooster.BoosterTypes.TROPHIES));
        visit.AddTrophies(arena, trophies);
        visit.Count(TaskType.wonTrophies, trophies);
        if (visit.Match.ClanKey is { } clan)
            society.Clans.AddVictories(clan, visit.Key, 1);
        // Called after AddTrophies, so that it works with the new count. It returns null unless
        // there is a league reward, and the response reports a new league by that. HighestLeague
        // is read afterwards for the coins: 0 gives 10 and 3 gives 40, before the boost.
        var leagueReward = visit.FollowTrophies(arena);
        var reward = new Reward
        {
            Soft = (int)(CoinsPerLeague * (visit.HighestLeague + 1) * visit.Boost(LiveOpsBooster.BoosterTypes.ARENA_GOLD)),
            Experience = visit.ExperienceOfVictory(),
        };
        visit.Receive(reward);
        if (leagueReward is not null)
            visit.Receive(leagueReward);
        // WinChest may yield no slot; the response then carries no chest type and the slot id -1.
        var slot = visit.WinChest();
        return new()
        {
            Reward = reward,
            ChestType = slot is null ? null : visit.Data.SlotChests[slot.ChestId!].ChestType,
            Trophies = trophies,
            NewLeagueReached = leagueReward is not null,
            LeagueReward = leagueReward,
            SlotId = slot?.SlotId ?? -1,
        };
    }

    /// <summary>
    /// Pays the addition to a reward that was remembered earlier. If nothing is remembered, the
    /// type differs or no ad is left, the answer is an empty response rather than a refusal.
    /// </summary>
    public static DoubleRewardResponse DoubleReward(Visit visit, DoubleRewardRequest request)
    {
        if (visit.Property.DoublableReward is not { } reward || visit.Memory.Doublable != request.DoublingType || visit.Property.AdWatchesAvailable == 0)
            return new();
        visit.UseAd();
        // Forgotten before the payment, so that one reward is doubled once. The local variable
        // still holds it for the calculation below.
        visit.Property.DoublableReward = null;
        // A campaign chest's coins are multiplied, everything else comes once more.
        var more = request.DoublingType == DoubleRewardRequest.PveChest
            ? new Reward { Soft = reward.Soft * (visit.Data.Globals.DoubleRewardMultiplicator_PveChest - 1) }
            : reward;
        // The first payment was made when the reward was won, so this is just the difference: 100
        // coins and a multiplier of 3 give 200 here, 300 altogether.
        visit.Receive(more);
        return new() { Reward = more };
    }

    /// <summary>
    /// Saves the decks, if any are sent, and selects one. Without Teams the request just changes
    /// the selection.
    /// </summary>
    public static EmptyResponse UpdateTeam(Visit visit, UpdateTeamRequest request)
    {
        var size = RandomDeckSwitcher.TeamSizeIn(visit.Data);
        if (request.Teams is { } teams)
        {
            if (teams.Count > CardTeams.MaxTeams)
                throw new ImpossibleRequestException($"A player has {CardTeams.MaxTeams} decks.");
            foreach (var team in teams)
            {
                // Slots run from 0 to size - 1, and neither a slot nor a card may occur twice
                // within a deck. Fewer cards than slots are allowed, even none. All decks are
                // checked before the first is stored, so a bad one leaves the stored decks
                // untouched.
                if (team.Exists(slot => slot.Slot < 0 || slot.Slot >= size || visit.FindCard(slot.Id) is null)
                    || team.DistinctBy(slot => slot.Slot).Count() < team.Count || team.DistinctBy(slot => slot.Id).Count() < team.Count)
                    throw new ImpossibleRequestException("A deck holds each card that the player owns once, in slots of its own.");
            }
            visit.Units.Teams = [.. teams.Select(team => team.ConvertAll(slot => new UnitsSection.TeamSlot(slot.Slot, slot.Id)))];
            // The sent list replaces all decks, and empty ones fill it up to MaxTeams. A deck left
            // off the end of the list therefore loses its cards.
            while (visit.Units.Teams.Count < CardTeams.MaxTeams)
                visit.Units.Teams.Add([]);
        }
        // Checked against the list after it was filled up, so an empty deck can be selected, too.
        if (request.TeamIndex < 0 || request.TeamIndex >= visit.Units.Teams.Count)
            throw new ImpossibleRequestException($"There is no deck {request.TeamIndex}.");
        visit.Units.TeamIndex = request.TeamIndex;
        visit.Awaited.Add(typeof(UnitsSection));
        return new();
    }

    /// <summary>Arena battles take place on the battlefields of the map.</summary>
    public static Mission ChooseBattlefield(this Visit visit)
    {
        // Candidates are the MapPvp missions up to the player's current chapter. The data must
        // hold at least one of them, because the index below throws on an empty list.
        var battlefields = visit.Data.Missions.Values
            .Where(mission => mission.MissionType == MissionTypes.MapPvp && mission.League <= visit.Progress.MapLeague)
            .ToList();
        return battlefields[visit.Random.Next(battlefields.Count)];
    }

    /// <summary>
    /// Missions against another player's deck follow the arena rules under the map's own arena; the
    /// others have no arena. Start and finish both depend on this choice.
    /// </summary>
    private static BattleRequest RulesOf(Visit visit, Mission mission) => mission.MissionType == MissionTypes.MapPvp
        ? new(BattleModes.Pvp, visit.Data.Globals.MapArena, mission.Id)
        : new(BattleModes.Pve, null, mission.Id);

    /// <summary>
    /// Event missions are treated like unknown ones, so no method that looks its mission up here
    /// can play them.
    /// </summary>
    private static Mission FindMission(Visit visit, string id) =>
        visit.Data.Missions.TryGetValue(id, out var mission) && mission.MissionType != MissionTypes.Event
            ? mission
            : throw new ImpossibleRequestException($"There is no mission \"{id}\".");

    /// <summary>
    /// Finds a mission's chest in three steps: a replacement set for the mission wins, then the
    /// chest that its region assigns to the map icon, then the regular one.
    /// </summary>
    private static SlotChestDefinition ChestOf(Visit visit, Mission mission)
    {
        if (visit.Data.OverrideChests.TryGetValue(mission.Id, out var replacement))
            return visit.ScaledChest(replacement.Overriden);
        // League and tier count from 1: league 2, tier 3 is entry 1 and in it entry 2. A number
        // outside the lists, 0 included, gives null and leads to the regular chest.
        var region = visit.Data.MapProgress.ElementAtOrDefault(mission.League - 1)?.ElementAtOrDefault(mission.Tier - 1);
        if (string.IsNullOrEmpty(mission.MapIcon) || region is null)
            return visit.ScaledChest(Chests.Regular);
        return visit.ScaledChest(region.GetChest(mission.MapIcon) ?? Chests.Regular);
    }

    /// <summary>
    /// Changes the reward it is given, so it has to run before that reward is received. Missions
    /// without an entry add nothing.
    /// </summary>
    private static void AddFirstWin(Visit visit, Mission mission, Reward reward)
    {
        if (!visit.Data.SpecialMissionRewards.TryGetValue(mission.Id, out var extra))
            return;
        reward.Soft += extra.OneTimeSC;
        reward.Hard += extra.OneTimeHC;
        reward.AddCard(extra.OneTimeCardReward, extra.OneTimeCardAmount);
        reward.AddCard(extra.SpecialCardReward, 1);
    }
}
