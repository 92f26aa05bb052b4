namespace Ostrel.Game.Ui.Notices;

/// <summary>The bell board below stairs: what may ring, and what has a sock over it.</summary>
public sealed class NoticesWindow : GameWindow<NoticesWindow>
{
    /// <summary>Named after their kinds.</summary>
    public SceneObject bells = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        foreach (var bell in bells.Children)
        {
            var control = bell.AllInChildren<SwitchController>(includeInactive: true).First();
            control.Init(SwitchController.SwitchType.ST_BELL, BellSwitches.MayRing(bell.Name));
            Cover(bell, control.On);
            control.OnSwitched += _ =>
            {
                BellSwitches.Set(bell.Name, control.On);
                Cover(bell, control.On);
            };
        }
    }

    private static void Cover(SceneObject bell, bool mayRing) => (bell.Child("bell")!.ActiveSelf, bell.Child("sock")!.ActiveSelf) = (mayRing, !mayRing);
}
