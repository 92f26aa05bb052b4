using Ostrel.Game.Core;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Framework;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Tests.Ui.Cards;

[Collection(TestGame.Collection)]
public sealed class DeckTests
{
    [Fact]
    public void Teams_are_edited_by_hand_and_saved_on_the_way_out()
    {
        using var game = new TestGame();
        game.Play();
        game.Driver.Wait(1);
        game.Driver.Tap("Cards");
        game.Driver.Wait(1);
        var cards = Root.Instance.UiManager.MainFrame!.MiddleContent<CardsContentController>()!;
        Assert.Empty(game.Log.Errors);
        var before = cards.Deck.Slots.ToList();
        game.Driver.Drag("Slot1", "Slot2");
        Assert.Equal([before[1], before[0]], cards.Deck.Slots.Take(2));
        game.Driver.Drag("Slot1", "Viewport");
        Assert.Null(cards.Deck.Slots[0]);
        Assert.True(cards.Slots[0].IsFree);
        Assert.Empty(game.Log.Errors);
        game.Driver.Tap("Landing");
        game.RunUntil(() => !Root.Instance.PublicHandler.IsWaitingForTeamUpdate);
        Assert.Equal(cards.Deck.Slots, CardUtils.User.GetTeam(0).Select(card => card?.Id));
    }
}
