/*
 * Creates the visit of a player who has no stored state yet. Begin fills the profile with empty
 * sections, wraps it in a Visit with a fresh match profile and memory, gives the world's starting
 * gear through Receive as one reward, and then lays out the teams from the cards received.
 */
using Ostrel.Server.Content;

namespace Ostrel.Server.Rules;

/// <summary>How a player begins: level 1, the world's starting gear, the first cards as a deck.</summary>
internal static class NewPlayer
{
    public static Visit Begin(string key, string publicId, World world, DateTimeOffset time, Random random)
    {
        var now = time.ToUnixTimeMilliseconds();
        var profile = new ProfileSections
        {
            PrivacyPolicy = new() { Services = new() { [PrivacyPolicySection.Push] = false, [PrivacyPolicySection.Friends] = false, [PrivacyPolicySection.Attribution] = false } },
            Progress = new(),
            Property = new() { ChestSlots = [] },
            Units = new(),
            Visual = new CustomizationConfig { BodyId = Globals.OstrelMale },
            Info = new() { Level = 1, Nick = "", Id = publicId },
            QuestProgress = new(),
            AnalyticsData = new(),
            Inbox = new(),
            Offers = new(),
            LiveOpsEvents = new(),
            TutorialParts = new(),
        };
        var visit = new Visit(key, profile, new MatchProfile(), new Memory(), world, time, random) { Reason = "begin" };

        var gear = new Reward();
        foreach (var item in world.Data.StartingGear)
        {
            switch (item.Type)
            {
                case "SC": gear.Soft += item.Amount; break;
                case "HC": gear.Hard += item.Amount; break;
                // Entries for the same card add up: 2 and 3 copies give 5.
                case "Minion": gear.Units[item.Value] = gear.Units.GetValueOrDefault(item.Value) + item.Amount; break;
                case "Gear": gear.OstrelGear.Add(item.Value); break;
                default: throw new InvalidDataException($"StartingGear holds the unknown type \"{item.Type}\".");
            }
        }
        // Has to come before the teams are laid out, because the first deck is taken from the
        // cards that the player owns by then.
        visit.Receive(gear);
        // The first team takes the first cards in the order owned, with slots numbered from 0, and
        // is shorter if there are too few. The other teams exist but are empty, which makes
        // MaxTeams in all.
        visit.Units.Teams =
        [
            [.. visit.Units.All.Take(CardTeams.MaxInTeam).Select((card, slot) => new UnitsSection.TeamSlot(slot, card.TypeId))],
            .. Enumerable.Range(1, CardTeams.MaxTeams - 1).Select(_ => new List<UnitsSection.TeamSlot>()),
        ];
        return visit;
    }
}
