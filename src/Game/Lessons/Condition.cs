using Ostrel.Game.Battle;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Lessons;

/// <summary>Something that must be so when a lesson begins. It is asked anew each time.</summary>
public abstract class Condition
{
    public abstract bool IsFulfilled();
}

public sealed class FinishedMissionCondition(IUser user, string? missionId) : Condition
{
    public override bool IsFulfilled() => missionId is not null && user.IsMissionFinished(missionId);
}

public sealed class TutorialPartFinishedCondition(Tutorial tutorial, string id) : Condition
{
    public override bool IsFulfilled() => tutorial.IsTutorialPartFinished(id);
}

/// <param name="flags">The server's answers.</param>
/// <param name="experiment">The flag.</param>
/// <param name="state">Whether it must pass or must not.</param>
public sealed class PassesExperimentCondition(IExperimentation flags, string? experiment, bool state) : Condition
{
    public override bool IsFulfilled() => flags.Passes(experiment) == state;
}

/// <summary>The player has not won anything in the arena yet.</summary>
public sealed class ArenaCondition(IUser user) : Condition
{
    public override bool IsFulfilled() => user.Trophies.GetValueOrDefault(user.MainArena) < 1;
}

/// <summary>The player is in no clan.</summary>
public sealed class ClanCondition(IUser user) : Condition
{
    public override bool IsFulfilled() => string.IsNullOrEmpty(user.ClanKey);
}

/// <summary>The player owns more cards than that.</summary>
public sealed class MinionsCountCondition(IUser user, int count) : Condition
{
    public override bool IsFulfilled() => user.Cards.Count > count;
}

/// <summary>That card is in the team, and fits.</summary>
public abstract class TeamCardCondition(IUser user, string? minionDefId, Func<CardInfo, bool> fits) : Condition
{
    public override bool IsFulfilled() => user.GetTeam(user.Teams.CurrentTeam).Exists(card => card is not null && card.DefinitionId == minionDefId && fits(card));
}

public sealed class HasMinionCondition(IUser user, string? minionDefId) : TeamCardCondition(user, minionDefId, static _ => true);

/// <summary>The card is in the team, and nothing but the player's click is missing for its next level.</summary>
public sealed class CanLevelUpHeroCondition(IUser user, string? minionDefId) : TeamCardCondition(
    user, minionDefId, card => card.Count >= card.CopiesRequired && user.CanPay(new Cost { Soft = card.NextLevelUpCost }));

/// <summary>More battles against players were won than that, and no new league is being celebrated.</summary>
public sealed class PvpBattlesWonCondition(IUser user, int count, Func<bool> isLeagueChanging) : Condition
{
    public override bool IsFulfilled() => user.Progress.PvpBattlesWon > count && !isLeagueChanging();
}

/// <summary>Nothing keeps the shop's free chest from being opened.</summary>
public sealed class ShopFreeChestCondition(IUser user) : Condition
{
    public override bool IsFulfilled() => FreeItem.Chest.IsReady(user.TimedLocks, SystemTime.Clock.GetUtcNow());
}

/// <summary>There is a free card in the shop that the player has not taken, and no free item has been taken of late.</summary>
public sealed class ShopFreeItemsCondition(IUser user) : Condition
{
    public override bool IsFulfilled()
    {
        var offers = user.Offers;
        var free = offers.CardOffers.Find(Offers.IsFree);
        if (free is null) return false;
        var place = offers.CardOffers.FindIndex(offer => offer.PrototypeId == free.PrototypeId);
        return offers.CardOfferPurchases.ElementAtOrDefault(place) == 0
            && FreeItem.All.All(item => item == FreeItem.Card || item.IsReady(user.TimedLocks, SystemTime.Clock.GetUtcNow()));
    }
}

/// <summary>At least one quest waits for its reward.</summary>
public sealed class SomeQuestCompletedCondition(IUser user) : Condition
{
    public override bool IsFulfilled() => user.GetCompletedQuestsCount() > 0;
}

/// <summary>One of the player's units has a skill that he fires himself, and there is time to learn it.</summary>
public sealed class HasManualUnitSkillCondition(Staging.ILessonStage stage) : Condition
{
    public override bool IsFulfilled() => stage.Battle is { CanWait: true, SkillButton: not null };
}

/// <summary>The second is asked only when the first holds.</summary>
public sealed class And(Condition first, Condition second) : Condition
{
    public override bool IsFulfilled() => first.IsFulfilled() && second.IsFulfilled();
}

/// <summary>For what can be said of the player in a line.</summary>
public sealed class UserCondition(IUser user, params IReadOnlyList<Predicate<IUser>> holds) : Condition
{
    public override bool IsFulfilled() => holds.All(property => property(user));
}

/// <summary>Some card of the player has come that far.</summary>
public sealed class MinionLevelCondition(IUser user, int minionLevel) : Condition
{
    public override bool IsFulfilled() => user.Cards.Values.Any(card => card.Level >= minionLevel);
}

/// <summary>The quest has begun, and something is left to do.</summary>
public sealed class QuestActiveCondition(IUser user, string questId) : Condition
{
    public override bool IsFulfilled() => user.GetQuestProgress(questId) is not null && !user.IsQuestCompleted(questId);
}

/// <summary>The quest's reward waits.</summary>
public sealed class QuestCompletedCondition(IUser user, string questId) : Condition
{
    public override bool IsFulfilled() => user.IsQuestCompleted(questId);
}

/// <summary>The rewards for all regions of a chapter were taken.</summary>
/// <param name="user">The player.</param>
/// <param name="league">The chapter's number, from 1.</param>
public sealed class PortalEmpoweredCondition(IUser user, int league) : Condition
{
    public override bool IsFulfilled() => user.Data.MapProgress[league - 1].TrueForAll(region => region.TileQuestId is null || user.IsQuestClaimed(region.TileQuestId));
}

/// <summary>A battle stands still, or runs; neither is so without one.</summary>
public sealed class GamePausedCondition(Func<BattleSession?> battle, bool isPaused) : Condition
{
    public override bool IsFulfilled() => battle() is { } running && running.IsPaused == isPaused;
}
