/*
 * Tests when the window with the rules appears on coming home: the saved time of agreement is held
 * against the server's time of 100,000 ms. 99,000 is older, so the player is asked; an equal time
 * is not, and neither is a player with no saved time. After agreeing, he comes home a second time
 * and must be left alone.
 */
using Ostrel.Game.Ui.Home.Settings;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class HouseRulesTests
{
    /// <summary>The rules of the server are from the second 100.</summary>
    [Theory]
    [InlineData(null, false)]
    [InlineData("99000", true)]
    [InlineData("100000", false)]
    public void They_are_read_when_they_have_changed(string? agreed, bool asked)
    {
        using var ui = new TestUi();
        ui.Enter(new SilentLine(), ("Knight1", 1, 0));
        if (agreed is not null) Root.Instance.DataSaver.Save(KXUiConfig.DataKey.GdprAgreedTimestamp, agreed);
        Root.Instance.PersistentData.PushData(KXUiConfig.DataKey.GdprServerTimestamp, 100_000L, overwrite: true);
        ui.Manager.DoPostInit();
        ComeHome();
        Assert.Equal(asked, ui.Stage.Find<GDPRWindow>() is not null);
        if (!asked) return;

        ui.Driver.Tap("BtnAgree");
        ui.Driver.Wait(1);
        ComeHome();
        Assert.Null(ui.Stage.Find<GDPRWindow>());

        void ComeHome()
        {
            ui.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
            ui.Driver.Wait(2);
        }
    }
}
