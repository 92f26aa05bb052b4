using Ostrel.Engine.Ui;

namespace Ostrel.Tools.Bot;

/// <summary>Tells whoever watches the bot what it plays, how far it has come and what it is after.</summary>
public sealed class TestPanel : QuickUi
{
    private static readonly Box Place = new(new Vector2(30, 200), new Vector2(360, 76));

    public TestManager? Tests { get; set; }

    /// <summary>The bot presses what lies under it.</summary>
    public override bool Catches(Vector2 worldPoint) => false;

    protected override void OnGui()
    {
        if (Tests is not { Title.Length: > 0 }) return;
        Label(Window(Place, Tests.Title), Tests.Info);
    }
}
