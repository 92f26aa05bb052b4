/*
 * Checks the pictures that LocalizedDataDownloader fetches for an Image, and the file names it
 * asks for. The first test plays a whole game and compares the sprite with the usual one after
 * each request; the second only calls Localize.
 */
using Ostrel.Frame.Resources;

namespace Ostrel.Game.Tests.Resources;

[Collection(TestGame.Collection)]
public sealed class PublishedPictureTests
{
    /// <summary>With the real server: what it publishes is shown and kept, and what it lacks changes nothing.</summary>
    [Fact]
    public void Pictures_come_from_the_server_once_and_a_missing_one_leaves_the_usual()
    {
        using var game = new TestGame();
        game.Play();
        var image = (Image)new SceneObject(game.Stage, "picture", isRect: true).Add(new Image());
        var usual = image.Sprite = Root.Instance.Res.Load<Sprite>("Sprites/Post/banner-party")!;
        var picture = (LocalizedDataDownloader)image.Object.Add(new LocalizedDataDownloader());
        picture.Show("Events", "nowhere.svg");
        picture.Show("Events", "../events.svg");
        // Gives both requests time to fail, as the sprite would be unchanged right after the call
        // in any case.
        game.Driver.Wait(1);
        Assert.Same(usual, image.Sprite);
        picture.Show("Events", "owl.svg");
        game.RunUntil(() => image.Sprite != usual);
        game.ServerVanishes();
        image.Sprite = usual;
        picture.Show("Events", "owl.svg");
        // With the server gone and no time passing, the picture can only be the one kept from
        // before, and it is set within the call.
        Assert.NotSame(usual, image.Sprite);
    }

    /// <summary>
    /// The language goes before the last dot only, so sale.big.png keeps its first one. Without a
    /// dot it goes to the end.
    /// </summary>
    [Theory]
    [InlineData("party.svg", "party_German.svg")]
    [InlineData("sale.big.png", "sale.big_German.png")]
    [InlineData("plain", "plain_German")]
    public void A_picture_has_its_language_in_its_name(string name, string localized) =>
        Assert.Equal(localized, LocalizedDataDownloader.Localize(name, "German"));
}
