/*
 * Works the options section of the main frame by tapping its controls, once as a player and once
 * as a developer. Results are read back from the labels, the saved data, the sound and the
 * session. Both tests load the map scene with the Options section first, and the developer test
 * prepares its flag and servers before that.
 */
using Ostrel.Frame.Net;

namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class SettingsTests
{
    [Fact]
    public void Switches_hold_on_the_device_and_quitting_is_asked_for()
    {
        using var game = new TestUi();
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Options" });
        game.Driver.Wait(0.5f);
        Assert.Equal("Ver. 2.15.11(734) - Live", TextOf("lblVersion"));
        // One tap turns the effects off, while two taps bring the music back to where it was, so
        // both directions of the switch are covered.
        game.Driver.Tap("sfxCntr");
        game.Driver.Tap("musicCntr");
        game.Driver.Tap("musicCntr");
        Assert.False(Root.Instance.DataSaver.GetBool(OptionsDefs.Options.SfxEnabled));
        Assert.True(Root.Instance.Sound.IsSfxMute());
        Assert.True(Root.Instance.DataSaver.GetBool(OptionsDefs.Options.MusicEnabled));

        // English, French, German: the texts turn at once, also while no server answers.
        game.Driver.Tap("BtnNextLang");
        game.Driver.Tap("BtnNextLang");
        Assert.Equal(("Deutsch", "Geräusche"), (TextOf("lblLanguage"), TextOf("sfxLabel")));
        Assert.Equal("German", Root.Instance.Session.Connection.Language);
        game.Driver.Tap("BtnPrevLang");
        Assert.Equal("Français", TextOf("lblLanguage"));

        // Nobody could help yet: what leads nowhere is not there.
        Assert.Null(game.Stage.Find("DeveloperPanel"));
        game.Driver.Tap("BtnQuitApp");
        game.Driver.Wait(0.5f);
        game.Driver.Tap("BtnOK");
        Assert.True(game.HasQuit);

        string TextOf(string label) => game.Stage.Find(label)!.Get<Label>()!.Text;
    }

    [Fact]
    public void Developers_find_the_way_from_a_joined_server_to_their_own_game()
    {
        using var game = new TestUi();
        Root.Instance.Experimentation.Data = new() { [Experimentation.CheatEnabled] = true };
        // The list holds only the usual server, and the game is then set on a joined one that is
        // not in it. It must still be possible to step away from it and back.
        Root.Setup = (Root.Setup with { Servers = [Root.Setup.Server] }).On(new ServerController(new Uri("http://owls:5000"), "key", joined: true));
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Options" });
        game.Driver.Wait(0.5f);
        // The change button is missing while the server in use is the one shown, and appears only
        // when another is picked.
        Assert.Equal(("owls:5000", false), Seen());
        game.Driver.Tap("BtnNextServer");
        Assert.Equal(("Live", true), Seen());
        game.Driver.Tap("BtnPrevServer");
        Assert.Equal(("owls:5000", false), Seen());

        (string Name, bool CanChange) Seen() => (game.Stage.Find("ServerName")!.Get<Label>()!.Text, game.Stage.Find("BtnChangeServer") is not null);
    }
}
