/*
 * Checks the watching of tales from start to outcome: which ShowResult reaches the caller, and
 * when. Tests of the window alone run on TestUi, where Open shows the two-page Story and every
 * outcome is added to results. Tests that need tales from a server run on TestGame and wait with
 * RunUntil, because downloads take real time. Both set the static Root, so the class stands in the
 * shared collection and its tests run one after another.
 */
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;
using Ostrel.Game.Ui;

namespace Ostrel.Game.Tests.Services;

[Collection(TestGame.Collection)]
public sealed class TaleTests
{
    private static readonly Tale Story = new("Two Pages", [new("One.", "happy", "<svg viewBox=\"0 0 10 10\"/>"), new("Two.", null, "<svg viewBox=\"0 0 10 10\"/>")]);

    /// <summary>
    /// xUnit makes a new instance for each test case, so outcomes from one case do not reach the
    /// next. Comparing the whole list also catches an outcome that is reported twice.
    /// </summary>
    private readonly List<ShowResult> results = [];

    [Fact]
    public void Who_hears_the_whole_tale_is_paid()
    {
        using var game = new TestUi();
        var window = Open();
        game.Driver.Wait(6);

        // Nobody looks: the candle stands still.
        game.Driver.HasFocus = false;
        // Twenty seconds would be more than enough to tell the tale, since twelve suffice in the
        // theory below. Only the 6 + 6 seconds with focus may count.
        game.Driver.Wait(20);
        Assert.False(window.IsTold);
        game.Driver.HasFocus = true;
        game.Driver.Wait(6);
        Assert.True(window.IsTold);
        // Having heard everything pays nothing yet; the outcome arrives after the window is
        // closed.
        Assert.Empty(results);
        game.Driver.Tap("BtnClose");
        game.Driver.Wait(1);
        Assert.Equal([ShowResult.Finished], results);
    }

    [Theory]
    [InlineData(2, ShowResult.Skipped)]
    [InlineData(12, ShowResult.Finished)]
    public void A_window_that_vanishes_has_an_outcome_too(float after, ShowResult result)
    {
        using var game = new TestUi();
        var window = Open();
        game.Driver.Wait(after);
        // Destroying the object goes past both buttons. No frame runs before the assertion, so the
        // outcome must be reported during the destruction itself.
        window.Object.DestroyNow();
        Assert.Equal([result], results);
    }

    [Fact]
    public void Leaving_early_pays_nothing()
    {
        using var game = new TestUi();
        Open();
        game.Driver.Wait(3);
        game.Driver.Tap("BtnLeave");
        game.Driver.Wait(1);
        Assert.Equal([ShowResult.Skipped], results);
    }

    [Fact]
    public void Without_tales_the_answer_comes_at_once()
    {
        using var game = new TestUi();
        // TestUi has no server to fetch tales from, so the callback must have run with Failed
        // before Watch returns.
        Root.Instance.AdController.Watch("RV_PveChest", results.Add);
        Assert.Equal([ShowResult.Failed], results);
        game.Driver.Wait(1);
        game.Driver.Tap("BtnMessageOk");
    }

    [Fact]
    public void Who_begins_anew_in_the_middle_of_one_is_back_in_the_game()
    {
        using var game = new TestGame();
        game.Play();
        game.RunUntil(static () => Root.Instance.AdController.GetStatus() == VideoStatus.Ready);
        // The callback loads a scene, so an outcome reported while the restart tears the window
        // down would start a load in the middle of it.
        Root.Instance.AdController.Watch("", static _ => SceneUtils.LoadSceneWithSplash(UiManager.HomeSection));
        game.Driver.Wait(1);
        Assert.NotNull(game.Stage.Find<TaleWindow>());
        var before = Root.Instance;
        before.Restart();
        // IsQuitting is asked first, so Root.Instance is not read here while the old root is
        // going. The comparison with the root kept in before proves that a new one has taken over.
        game.RunUntil(() => !Root.IsQuitting && Root.Instance != before && game.IsPlaying);
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void Tales_come_from_the_server_and_the_next_one_is_another()
    {
        using var game = new TestGame();
        game.Play();
        var ads = Root.Instance.AdController;
        game.RunUntil(() => ads.GetStatus() == VideoStatus.Ready);
        var tales = SdkCore.GetService<CrossPromoService>()!;
        Assert.True(tales.GetAllAds(AdUnit.EmbeddedSquare).Count >= 11);
        Assert.DoesNotContain(tales.GetAllAds(AdUnit.Rewarded), static tale => tale.Id == "12-night-light");

        var first = tales.GetAd(AdUnit.Rewarded)!.Id;
        // The second tale has to be here before the server goes, because the wait for another tale
        // at the end runs without one.
        game.RunUntil(() => tales.GetFile(tales.GetAllAds(AdUnit.Rewarded)[1]).IsCompletedSuccessfully);

        // What is here can be told without the server.
        game.ServerVanishes();
        ads.Watch("RV_PveChest", results.Add);
        game.RunUntil(() => game.Stage.Find<TaleWindow>() is { IsTold: true });
        game.Stage.Find<TaleWindow>()!.Close();
        game.RunUntil(() => results.Count > 0);
        Assert.Equal([ShowResult.Finished], results);
        game.RunUntil(() => tales.GetAd(AdUnit.Rewarded)!.Id != first);
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void Icons_show_different_tales_and_keep_theirs_while_they_are_hidden()
    {
        using var game = new TestGame();
        game.Play();
        game.RunUntil(static () => SdkCore.GetService<CrossPromoService>()?.IsAdAvailable(AdUnit.InteractiveIcon) == true);
        var overlay = Root.Setup.Templates.Make("Prefabs/Ui/Components/Tales/IconOverlay", Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object)!.Get<InteractiveIconsUiOverlay>()!;
        // The icons start out hidden, so inactive objects have to be included in the search.
        var icons = overlay.Object.AllInChildren<InteractiveIconsUiSingleDisplay>(includeInactive: true);
        game.Driver.Wait(1);
        Assert.DoesNotContain(icons, static icon => icon.IsVisible);
        overlay.ShowAll();
        game.RunUntil(() => icons.TrueForAll(static icon => icon.IsVisible));
        var pictures = icons.ConvertAll(static icon => icon.poster.Sprite);
        Assert.Distinct(pictures);

        overlay.HideAll();
        game.Driver.Step();
        Assert.False(overlay.Get<IconContainer>()!.board.ActiveSelf);
        overlay.ShowAll();
        // No frame runs between ShowAll and this check: icons that already have their pictures
        // return at once, whereas the first showing had to be waited for.
        Assert.All(icons, static icon => Assert.True(icon.IsVisible));
        Assert.Equal(pictures, icons.ConvertAll(static icon => icon.poster.Sprite));

        icons[0].NextAd();
        game.RunUntil(() => icons[0].IsVisible);
        // The new picture must differ from those of all icons, not just from the one this icon had
        // before.
        Assert.DoesNotContain(icons[0].poster.Sprite, pictures);
    }

    private TaleWindow Open() =>
        TaleWindow.Open(new TaleShow(Story, new AdData(AdUnit.Rewarded, "two", "Two Pages", []), "RV_PveChest", static () => { }, results.Add), addBG: false, toFrontLayer: true)!;
}
