using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;

namespace Ostrel.Balance;

internal enum Result { Lost, Drawn, Won }

/// <param name="Result">For the side on the left.</param>
/// <param name="Played">How often each card was played, by either side.</param>
/// <param name="Record">What a player's program would send to the server.</param>
/// <param name="Health">What the left character has left of his, from 0 to 1.</param>
internal sealed record Outcome(Result Result, double Seconds, Dictionary<string, int> Played, MissionRecordData Record, double Health);

/// <summary>Somebody who plays one of the characters.</summary>
internal delegate Person Way(BattleLogic battle, int character, Random random);

/// <summary>Whole battles without a screen, the computer playing on both sides.</summary>
internal sealed class Battles(Data data)
{
    public const int LaneLength = 20;

    /// <summary>A battle that takes longer counts as drawn: no storm lets it come to that.</summary>
    private const int LongestMs = 600_000;

    private const int FrameMs = 330;

    /// <summary>What the server switches on for players.</summary>
    private static readonly Experimentation Flags = new() { Data = ServerContent.Load(Path.GetFullPath("content")).Flags };

    /// <summary>So many battles are fought side by side that the machine stays usable.</summary>
    public static ParallelOptions AtOnce { get; } = new() { MaxDegreeOfParallelism = 4 };

    /// <summary>A card of the same strength as a common one of that level.</summary>
    public int LevelOf(string card, int commonLevel) => data.Units[card].Rarity == Rarities.Common ? commonLevel : (commonLevel + 1) / 2;

    /// <summary>Two decks of equal level in the arena.</summary>
    /// <param name="watch">Gives what is to be called after each frame.</param>
    public Outcome Duel(IReadOnlyList<string> left, IReadOnlyList<string> right, int level, int seed, Func<BattleLogic, Action>? watch = null) =>
        Arena(Profile("left", left, level), Profile("right", right, level), seed, watch);

    /// <summary>The same deck on both sides, played by people.</summary>
    public Outcome Twins(IReadOnlyList<string> deck, int level, int seed, Random random, Way left, Way right)
    {
        var rng = new BattleRandom(seed);
        var config = new BattleConfig(data, data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Sync, Globals.FIRST_ARENA, null)), Flags) { UseGen2AI = true };
        var profile = Profile("twin", deck, level);
        config.InitAutoBattle(Globals.FIRST_ARENA, profile, profile, new() { Length = LaneLength }, rng);
        return Play(config, BattleModes.Validation, rng, battle =>
        {
            Person[] people = [left(battle, battle.PlayerId, random), right(battle, battle.EnemyId, random)];
            return () =>
            {
                random.Shuffle(people);
                foreach (var person in people) person.Live();
            };
        });
    }

    /// <summary>Two players in the arena.</summary>
    /// <param name="way">How the left one plays, if not like the computer.</param>
    public Outcome Arena(UserInfo left, UserInfo right, int seed, Func<BattleLogic, Action>? watch = null, Way? way = null)
    {
        var rng = new BattleRandom(seed);
        var config = new BattleConfig(data, data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Pvp, Globals.FIRST_ARENA, null)), Flags) { UseGen2AI = true, AutoPlay = way is null };
        config.InitAutoBattle(Globals.FIRST_ARENA, left, right, new() { Length = LaneLength }, rng);
        return Play(config, BattleModes.Pvp, rng, way is null ? watch : battle => way(battle, battle.PlayerId, new Random(seed)).Live);
    }

    /// <summary>A player in a mission of the map or of an event, against the opponent that the server has found where there is one.</summary>
    public Outcome Campaign(Mission mission, UserInfo player, UserInfo? opponent, int seed, int courage = 0, string? eventId = null, int claimedTier = -1, Func<BattleLogic, Action>? watch = null)
    {
        var cards = player.Units.ConvertAll(card => new CardInfo { Id = card.Id, DefinitionId = card.Id, Level = card.Level, EquippedPerks = card.EquippedPerks });
        cards.ForEach(card => card.SetUnitDefinition(data));
        var user = new User(new UserProfile { Level = player.LastKnownLevel, Customization = UserProfileFactory.CreateDefaultAvatar() }, data, null!, Flags, () => { });

        var rng = new BattleRandom(seed);
        var mode = mission.TeamPower > 0 ? BattleModes.Pvp : BattleModes.Pve;
        var arena = eventId is null ? data.Globals.MapArena : Globals.EVENT;
        var rules = data.Utils.SelectBattleSettings(new BattleRequest(mode, arena, mission.Id, eventId));
        var config = new BattleConfig(user, rules, Flags) { UseGen2AI = true, AutoPlay = true };
        var lane = new MissionEnvSetup { Length = mission.Length, EnvMissionId = mission.Id };
        if (mode == BattleModes.Pve) config.InitScriptedBattle(cards, mission, lane, rng);
        else config.InitPvpBattle(arena, cards, opponent!, asSecondPlayer: false, mapBattle: eventId is null, mission, lane, rng);
        foreach (var unit in config.Player.Team) unit.Attack += courage * unit.Attack / 100;
        if (eventId is not null) config.MarkAsEventBattle(eventId, claimedTier);
        return Play(config, mode, rng, watch);
    }

    /// <summary>What the server finds for a mission against another player; null where the computer has its own team.</summary>
    public UserInfo? SparringPartner(Mission mission, int level, Random luck) => mission.TeamPower == 0 ? null : new()
    {
        Key = mission.Id,
        LastKnownLevel = level,
        Units = DeckBuilder.Build(data, mission, luck),
    };

    private UserInfo Profile(string key, IReadOnlyList<string> deck, int level) => new()
    {
        Key = key,
        LastKnownLevel = level,
        Units = [.. deck.Select(card => new PublicUnit { Id = card, Level = LevelOf(card, level) })],
    };

    private Outcome Play(BattleConfig config, BattleModes mode, BattleRandom rng, Func<BattleLogic, Action>? watch = null)
    {
        var battle = BattleECSFactory.Create(config, new NullBattleFactory(), mode, rng);
        Result? result = null;
        battle.Events.OnVictory += _ => result ??= Result.Won;
        battle.Events.OnLoss += _ => result ??= Result.Lost;
        battle.Events.OnDraw += _ => result ??= Result.Drawn;
        battle.InitEntities(config, data, rng, flipSides: false);
        var played = new Dictionary<string, int>();
        foreach (var side in battle.Players.Keys)
        {
            var cards = battle.GetBattleModel(side)!;
            cards.OnButtonUsed += button => played[cards.GetButton(button)!.ImageName] = played.GetValueOrDefault(cards.GetButton(button)!.ImageName) + 1;
        }
        var look = watch?.Invoke(battle);
        while (result is null && battle.PlayTime < LongestMs)
        {
            battle.Update(FrameMs);
            look?.Invoke();
        }
        return new(result ?? Result.Drawn, battle.PlayTime / 1000.0, played, battle.Recording.Record, Math.Max(0, (double)battle.Lookup.Health[battle.PlayerId] / battle.Lookup.MaxHealth(battle.PlayerId)));
    }
}
