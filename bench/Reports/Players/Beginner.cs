using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Lessons;
using Ostrel.Game.Tools.Bot;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Reports.Players;

/// <summary>Somebody who plays for the first time. No two are alike: the number says who it is.</summary>
internal sealed class Beginner
{
    private const int DeckSize = 6;
    private const double FirstHour = 60;

    /// <summary>A battle ends in the same way however fast it is looked at, but the first ones teach.</summary>
    private const float BattleSpeed = 8;
    private const int Lessons = 5;
    private const double TaleSeconds = 15;
    private const int CoinsKept = 4;

    /// <summary>Seconds of a battle for which somebody is either in it or wonders what to do.</summary>
    private const double Thought = 12;

    private readonly Random luck;
    private readonly FastClock clock;
    private double thoughtEnds;
    private int defeats;

    public Beginner(int number, FastClock clock)
    {
        (luck, this.clock) = (new Random(number), clock);
        Skill = 0.3 + 0.7 * luck.NextDouble();
        Patience = luck.Next(2, 7);
        Care = luck.Next(10) switch { < 2 => Care.Never, < 6 => Care.AfterDefeats, _ => Care.Always };
        IsCurious = luck.Next(2) == 0;
        Event.Register(OnEvent);
    }

    /// <summary>The part of a battle in which he does what is best.</summary>
    public double Skill { get; }

    /// <summary>So many defeats in a row, and he never comes back.</summary>
    public int Patience { get; }

    public Care Care { get; }

    /// <summary>He finds the shop, and after a defeat the arena or a tale that gives courage.</summary>
    public bool IsCurious { get; }

    public int Victories { get; private set; }

    public int Defeats { get; private set; }

    /// <summary>Why he has stopped.</summary>
    public string End { get; private set; } = "did not get on";

    public double Minutes => clock.Passed.TotalMinutes;

    public IEnumerable<Command> Play(TestBot bot)
    {
        while (defeats < Patience)
        {
            if (Minutes > FirstHour)
            {
                End = "played for an hour";
                yield break;
            }

            // What has been bought is there for the next battle. Nobody tidies up while he is taught.
            if ((Care == Care.Always || (Care == Care.AfterDefeats && defeats > 0)) && string.IsNullOrEmpty(Tutorial.Running?.GetActualTutorialStep()))
            {
                if (IsCurious && luck.Next(2) == 0) GoShopping();
                else TendDeck();
            }

            if (IsCurious && defeats > 0)
            {
                if (defeats % 2 == 0 && IsArenaOpen)
                {
                    yield return bot.Open(ObjectNames.MainFrame.YVArena);
                    yield return bot.Press(ObjectNames.Home.FightButton);
                    yield return bot.FindBattle();
                    yield return bot.Fight();
                }

                HearTale();
            }

            yield return bot.FindBattle();
            yield return bot.Fight();
        }

        End = $"lost {Patience} times";
    }

    /// <summary>Once in each frame.</summary>
    public void Fight(BattleSession battle)
    {
        if (!battle.IsPaused && Victories >= Lessons) battle.SetBattleSpeed(BattleSpeed);
        if (battle.BattleLogic.PlayTime / 1000.0 is var now && now < thoughtEnds && now > thoughtEnds - 2 * Thought) return;
        thoughtEnds = now + Thought * (0.5 + luck.NextDouble());
        battle.SetAutoplay(luck.NextDouble() < Skill);
    }

    private static bool IsArenaOpen => TestBot.User.Data.Utils.FulFillRequirements(TestBot.User.Data.Globals.ArenaLockedLevelOrMission, TestBot.User);

    /// <summary>The one that is offered before a battle.</summary>
    private void HearTale()
    {
        clock.Pass(TaleSeconds);
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.StatsForBattleImproved, true);
    }

    /// <summary>What costs nothing, and copies of his cards as long as coins are left to raise them.</summary>
    private static void GoShopping()
    {
        var (user, coins) = (TestBot.User, TestBot.User.SoftCurrency);
        var locks = user.TimedLocks.Select(static held => held.EffectType).ToList();
        if (!locks.Contains("FreeChest")) user.Actions.BuyShopChest(user.Data.Globals.FreeChestId, 1, "ChestShop");
        foreach (var (place, offer) in user.Offers.CardOffers.Index())
        {
            if (Offers.IsFree(offer) ? locks.Contains("FreeCardOffer") : offer.BaseSCCost == 0 || coins < CoinsKept * offer.BaseSCCost) continue;
            if (user.Offers.CardOfferPurchases.ElementAtOrDefault(place) > 0) continue;
            coins -= offer.BaseSCCost;
            user.Actions.BuyCardsOffer(offer.PrototypeId, place);
        }
    }

    /// <summary>The strongest cards play, one spell at most, and rise as far as copies and coins go.</summary>
    private static void TendDeck()
    {
        var user = TestBot.User;
        if (user.Cards.Count <= DeckSize) return;
        var best = user.Cards.Values.OrderByDescending(static card => card.Level).ThenByDescending(card => user.Data.Utils.CalculateUnitPowerOrsk(card.DefinitionId, card.Level)).ToList();
        var deck = best.Where(static card => !IsSpell(card)).Take(DeckSize - 1).Concat(best.Where(IsSpell).Take(1)).ToList();
        if (deck.Count == DeckSize) user.Actions.UpdateTeam([[.. deck.Select(static card => card.Id)]], 0);
        var coins = user.SoftCurrency;
        foreach (var card in deck.Where(static card => card.Count >= card.CopiesRequired))
        {
            if ((coins -= card.NextLevelUpCost) < 0) break;
            user.Actions.LevelUpUnit(card.Id);
        }

        static bool IsSpell(CardInfo card) => card.Definition.UnitType == nameof(UnitTypes.Spell);
    }

    private void OnEvent(Event happening)
    {
        if (happening.Type != Types.BattleFinished) return;
        var hasWon = happening.Param == "Won";
        defeats = hasWon ? 0 : defeats + 1;
        if (hasWon) Victories++;
        else Defeats++;
    }
}

/// <summary>When somebody raises his cards and takes the better ones into his deck, apart from what lessons ask of him.</summary>
internal enum Care { Never, AfterDefeats, Always }
