/*
 * Runs a whole game and a second client against one server, to see that two members of a clan
 * reach each other. Both join the same clan and ask for cards, then one writes in the chat and the
 * other must see it on his screen. Each client moves on only while its own RunUntil is running, so
 * the waits alternate between them.
 */
using Ostrel.Game.Tests.Net;

namespace Ostrel.Game.Tests.Ui.Clans;

/// <summary>Two players on one server.</summary>
[Collection(TestGame.Collection)]
public sealed class ClanMatesTests
{
    [Fact]
    public void Mates_hear_each_other_and_wait_equally_long_for_cards_though_the_clock_of_one_is_wrong()
    {
        using var game = new TestGame();
        game.Play();
        var time = new MovedTime();
        time.Move(2);
        using var folder = new TestFolder();
        using var mate = new TestClient(Root.Setup.Server, folder, time);
        mate.Boot();
        var (user, other) = (Root.Instance.Session.User!, mate.Session.User!);

        var clan = "";

        // There must be room for both.
        user.Actions.GetSuggestedClans(reply => clan = reply.Clans.MinBy(static clan => clan.MemberCount)!.Key!);
        game.RunUntil(() => clan.Length > 0);
        var asked = 0;
        foreach (var player in (User[])[user, other])
        {
            player.Actions.JoinClan(clan, null);
            player.Actions.RequestCards("Peasant1", _ => asked++);
        }

        // Both answers raise the same counter: the mate's loop brings it to one, the game's to
        // two.
        mate.RunUntil(() => asked > 0);
        game.RunUntil(() => asked > 1);
        // Each profile keeps the time by its own client's clock. If both wait equally long, the
        // two stamps differ by just the two hours that the mate's clock is ahead.
        Assert.InRange(TimeSpan.FromMilliseconds(other.Profile.NextClanCardRequestTimeStamp - user.Profile.NextClanCardRequestTimeStamp).TotalHours, 1.9, 2.1);

        // Whoever is in a clan may go there.
        var menu = Root.Instance.UiManager.MainFrame!;
        menu.SetButtonInteractable(ObjectNames.MainFrame.Clans, true, null);
        menu.SetButtonActive(ObjectNames.MainFrame.Clans);
        game.RunUntil(() => game.Stage.Find("BtnChat") is { IsActive: true });
        game.Driver.Wait(1);
        game.Driver.Tap("BtnChat");
        game.Driver.Wait(1);
        var isSent = false;
        other.Actions.SendClanChatMessage("Is_anybody_here", _ => isSent = true);
        mate.RunUntil(() => isSent);
        game.RunUntil(() => game.Stage.FindAll<Label>().Any(static label => label.Text.Contains("Is_anybody_here", StringComparison.Ordinal)));
    }
}
