/*
 * Plays the rating window with a real server behind it, which is taken away for the first attempt.
 * The second attempt has to deliver the same stars and line, and the proof is read from the
 * server's own database.
 */
using Microsoft.Data.Sqlite;
using Ostrel.Game.Ui.Home;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class RatingTests
{
    [Fact]
    public void Stars_light_up_and_go_to_the_server_with_a_line()
    {
        using var game = new TestGame();
        game.Play();
        var window = RateAppWindow.Open()!;
        game.Driver.Wait(1.5f);
        Assert.False(window.BtnRateAppOK.Interactable);
        game.Driver.Tap("star5");
        // The later tap wins, also downwards: five stars go back to three.
        game.Driver.Tap("star3");
        Assert.Equal([true, true, true, false, false], window.stars.Children.Select(static star => star.Child("on")!.ActiveSelf));
        window.InputLine.Value = "More pies";

        // Without the server the line is not lost.
        game.ServerVanishes();
        game.Driver.Tap("BtnRateAppOK");
        game.RunUntil(() => game.Message.Length > 0);
        game.ServerReturns();
        // The message has to be confirmed before the button is tapped again. Nothing is typed
        // anew, so the line must have survived the failure.
        game.Confirm();
        game.Driver.Wait(0.5f);
        game.Driver.Tap("BtnRateAppOK");
        game.RunUntil(() => game.Stage.Find<RateAppWindow>() is null);

        // Opened for reading beside the running server. Without pooling the file is let go as soon
        // as the connection is disposed.
        using var store = new SqliteConnection($"Data Source={Path.Combine(game.DataFolder, "server", "game.db")};Mode=ReadOnly;Pooling=False");
        store.Open();
        using var ratings = store.CreateCommand();
        ratings.CommandText = "SELECT stars || ' ' || line FROM ratings";
        Assert.Equal("3 More pies", ratings.ExecuteScalar());
    }
}
