namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The owl beside home and arena: her board is also for those who seldom see the map.</summary>
public sealed class OwlButton : UiComponent
{
    public CButton BtnOwl = null!;

    protected override void OnCreated() => BtnOwl.Clicked += static () => QuestsLandingWindow.Open();

    protected override void OnEnabled() => BtnOwl.Object.ActiveSelf = Root.User is not { AreQuestsUnlocked: false };
}
