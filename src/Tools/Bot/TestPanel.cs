using Ostrel.Engine.Ui;

namespace Ostrel.Tools.Bot;

/// <summary>Tells whoever watches the bot what it plays, how far it has come and what it is after.</summary>
public sealed class TestPanel : QuickUi
{
    private static readonly Box Place = new(new Vector2(30, 200), new Vector2(360, 76));

    private TestManager? tests;

    /// <summary>It goes with everything else when the game begins anew, and comes again.</summary>
    public static void Show(Stage stage, TestManager tests)
    {
        TestPanel? panel = null;
        stage.On(FramePhase.Input, () =>
        {
            if (!panel.Alive()) (panel = Create<TestPanel>(stage)).tests = tests;
        });
    }

    /// <summary>The bot presses what lies under it.</summary>
    public override bool Catches(Vector2 worldPoint) => false;

    protected override void OnGui()
    {
        if (tests is not { Title.Length: > 0 }) return;
        Label(Window(Place, tests.Title), tests.Info);
    }
}
