/*
 * Checks trying on clothes, first in the Fitting alone and then in its window. Fitting keeps the
 * look that is tried on apart from the player's own, and derives from both what must be bought and
 * what would be saved. The window test follows the same difference through the label of the button
 * and on to the shop.
 */
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Home.Tailor;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class TailorTests : IDisposable
{
    private readonly TestUi ui = new();

    private static User Player => (User)Root.User;

    public void Dispose() => ui.Dispose();

    [Fact]
    public void What_is_tried_on_costs_what_the_player_lacks_and_is_saved_as_a_whole()
    {
        // Already owned, so the shirt may be worn and saved below without turning up among the
        // things to buy.
        Player.UnlockedOstrelGear.Add("red_tshirt");
        var fitting = new Fitting(Player, Wardrobe.Shared);
        // Nothing has been changed yet, so there is nothing to save.
        Assert.Null(fitting.ToSave());
        fitting.Try("hat", "cake_hat");
        fitting.Try("beard", "octopus_beard");
        fitting.Try("tshirt", "red_tshirt");
        // The beard comes first though the hat was tried on first: the order is not that of
        // trying.
        Assert.Equal("octopus_beard cake_hat", string.Join(' ', fitting.ToBuy.Select(static gear => gear.ID)));
        Assert.Equal((700, 45), (Fitting.PriceOf(fitting.ToBuy).Soft, Fitting.PriceOf(fitting.ToBuy).Hard));

        // Once more takes it off.
        fitting.Try("hat", "cake_hat");
        fitting.Skin = "honey";
        Assert.Equal("octopus_beard", Assert.Single(fitting.ToBuy).ID);
        var saved = fitting.ToSave()!.SpriteOptions;
        // The whole look is saved, not just the changes: the hat that was taken off is an empty
        // string, and the hair nobody touched is there too.
        Assert.Equal(("", "octopus_beard", "red_tshirt", "player_hair", "honey"), (saved["hat"], saved["beard"], saved["tshirt"], saved["hair"], saved["skin_color"]));
    }

    [Fact]
    public void Another_body_has_its_own_clothes_and_drops_what_was_tried_on_before()
    {
        Player.Customization.SpriteOptions["hat"] = "straw_hat";
        var fitting = new Fitting(Player, Wardrobe.Shared);
        fitting.Try("hat", "cake_hat");
        fitting.Become("OrcBoss3");
        // The body itself is now the one thing to buy, and the cake hat tried on before it no
        // longer counts.
        Assert.Equal("OrcBoss3", Assert.Single(fitting.ToBuy).ID);
        Assert.False(fitting.CanDress);
        // The player's own hat is kept in the saved options although this body cannot be dressed.
        Assert.Equal(("OrcBoss3", "straw_hat"), (fitting.ToSave()!.BodyId, fitting.ToSave()!.SpriteOptions["hat"]));
        fitting.Become(Globals.OstrelFemale);
        Assert.DoesNotContain(fitting.Look.Parts.Values, static part => part == "cake_hat");
        // The hat is gone from the look but can still be chosen, here under the slot of the new
        // body.
        Assert.Contains(fitting.Choices("f_hat"), static gear => gear.ID == "cake_hat");
    }

    [Fact]
    public void The_wardrobe_shows_prices_and_who_cannot_pay_is_led_to_the_shop()
    {
        CustomisationWindow.Open();
        ui.Driver.Wait(0.5f);
        Assert.Equal("STR_SAVE_CHANGES", Key("lblBuySaveTitle"));
        ui.Driver.Tap("Btn_cook_hat");
        ui.Driver.Wait(0.1f);
        Assert.Equal("STR_BUY_CUSTOM_ITEM", Key("lblBuySaveTitle"));
        ui.Driver.Tap("BtnBuyAllCustoms");
        ui.Driver.Wait(0.5f);
        Assert.NotNull(Root.Instance.UiManager.WindowManager.GetWindow(KXUiConfig.Window.NotEnoughResourcesWindow));
    }

    [Fact]
    public void Every_piece_has_a_picture_of_its_own()
    {
        var picture = new Ostrel.Engine.Scenes.SceneObject(ui.Stage, "picture", isRect: true).Add<Image>();
        // The type is part of the compared value, so two types may share a picture but two pieces
        // of one type may not.
        Assert.Distinct(TestPlayer.World.OstrelGear.Where(static gear => gear.Type != OstrelGearDefinition.Body).Select(gear =>
        {
            // Cleared each time, or a piece without a picture would pass with that of the piece
            // before it.
            picture.Sprite = null;
            Wardrobe.Shared.ShowPicture(picture, gear);
            return picture.Sprite?.Name + gear.Type;
        }));
    }

    /// <summary>
    /// Looks up the id behind the text on show, so the tests do not depend on its wording.
    /// </summary>
    private string? Key(string label) => Root.Instance.Text.GetTextId(ui.Stage.Find(label)!.Get<Label>()!.Text);
}
