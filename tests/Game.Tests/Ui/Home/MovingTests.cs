/*
 * Plays the move of an account from another machine through the recovery window. The constructor
 * enters the game, gives the session known keys and opens the window; each test then goes through
 * Ask, which fills in the copied id, taps the button and hands over the reply through the line by
 * hand. The keys set at the start are the measure: they must stay until the player has chosen a
 * profile.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Home.Moving;

namespace Ostrel.Game.Tests.Ui.Home;

/// <summary>Somebody moves in from another machine.</summary>
[Collection(TestGame.Collection)]
public sealed class MovingTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();

    public MovingTests()
    {
        ui.Enter(line, ("Knight1", 3, 0));
        (Root.Instance.Session.UserKey, Root.Instance.Session.SessionKey) = ("mine", "my-secret");
        AccountRecoveryWindow.Open();
        ui.Driver.Wait(0.5f);
    }

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// An error refuses the move even when it is an empty string and good keys came with it.
    /// Without an error, empty keys, a missing session key and the keys already in use are refused
    /// too.
    /// </summary>
    [Theory]
    [InlineData("unknown", "theirs", "their-secret")]
    [InlineData("", "theirs", "their-secret")]
    [InlineData(null, "", "")]
    [InlineData(null, "theirs", null)]
    [InlineData(null, "mine", "my-secret")]
    public void Wrong_or_empty_keys_change_nothing(string? error, string? key, string? session)
    {
        Ask(new RecoverAccountResponse { Error = error, UseKey = key, UseSessionKey = session });
        Assert.True(ui.Manager.WindowManager.IsOpen(KXUiConfig.Window.MessageWindow));
        Assert.Equal(("mine", "my-secret"), (Root.Instance.Session.UserKey, Root.Instance.Session.SessionKey));
    }

    [Theory]
    [InlineData("BtnChooseCurrent", "mine")]
    [InlineData("BtnChoosePrevious", "theirs")]
    public void Both_profiles_are_seen_before_one_is_left(string choice, string expected)
    {
        Ask(new RecoverAccountResponse { UseKey = "theirs", UseSessionKey = "their-secret", LastResponseKey = 7 });
        line.Answer(new GetUserDetailsResponse { Info = new UserInfo { Id = "ABC", Name = "Moss", LastKnownLevel = 12, Units = [new PublicUnit { Id = "Troll1", Level = 2 }] } });
        ui.Driver.Wait(0.5f);
        // Both profiles are on show now, and the session must still hold the old key, since
        // nothing is chosen yet.
        Assert.Equal(("Level 12 / Moss / ABC", "mine"), (ui.Stage.Find("lblPreviousInfo")!.Get<Label>()!.Text, Root.Instance.Session.UserKey));
        // Taken before the tap, so that the same saver is read afterwards whatever the choice does
        // to Root.Instance.
        var saver = Root.Instance.DataSaver;
        ui.Driver.Tap(choice);
        ui.Driver.Step();
        Assert.Equal(expected, saver.GetString("userKey"));
    }

    private void Ask(RecoverAccountResponse reply)
    {
        // As it was copied on the other machine.
        ui.Stage.Find("InputIdField")!.Get<TextInput>()!.Value = "ABC 0123456789abcdef0123456789abcdef-3";
        ui.Driver.Tap("BtnRecover");
        line.Answer<RecoverAccountRequest>(reply);
        ui.Driver.Wait(0.5f);
    }
}
