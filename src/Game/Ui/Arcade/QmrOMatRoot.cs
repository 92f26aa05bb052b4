using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions.Document;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>The arcade: two players at one keyboard, battle after battle. Nobody logs in, and nothing goes to a server.</summary>
public sealed class QmrOMatRoot : BehaviourBase
{
    private const float SpeedStep = 0.1f;

    /// <summary>The keyboard as the devices of both players.</summary>
    public static BattlePartners Partners { get; private set; } = new();

    /// <summary>Opens its window and returns when it is closed.</summary>
    /// <param name="size">Null for as large as the screen allows.</param>
    public static void Run(ContentFolder content, string folder, (int Width, int Height)? size)
    {
        using var game = new GameHost(content, folder, title: "Ostrel: arcade", size: size);
        Begin(game.Window.Stage);
        game.Window.Run();
    }

    public static void Begin(Stage stage)
    {
        Root.Setup = Root.Setup with { Features = new NoFeatures(), Ui = QmrOMatKXUiConfig.Create };
        new SceneObject(stage, "Arcade").Add<QmrOMatRoot>();
    }

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes = true;
        Partners = new BattlePartners { Player1Controller = CreateController(0), Player2Controller = CreateController(1) };
        var root = Root.Instance;
        root.Session.User = QmrOMatDummyUser.Create(JSONDataFactory.LoadFrom(Root.Setup.Content.Root));
        root.UiManager.OnBootFinished(root.Session.User);
        LevelLoadingVisual.Show(showPrivacyPolicy: true);
        StartTask(Boot(root));
    }

    /// <summary>Plus and minus hurry the game and slow it down.</summary>
    protected override void OnUpdate()
    {
        if (WasPressed(KeyboardKey.Equal, KeyboardKey.KpAdd)) Clock.Scale += SpeedStep;
        if (WasPressed(KeyboardKey.Minus, KeyboardKey.KpSubtract) && Clock.Scale > SpeedStep + 0.001f) Clock.Scale -= SpeedStep;
    }

    private bool WasPressed(KeyboardKey key, KeyboardKey onKeypad) => Stage.Controls.WasPressed(key) || Stage.Controls.WasPressed(onKeypad);

    private QmrOMatKeyboardController CreateController(int player)
    {
        var controller = new SceneObject(Stage, $"Player{player + 1}Controller", Object).Add<QmrOMatKeyboardController>();
        controller.Init(player);
        return controller;
    }

    private IEnumerator<Wait> Boot(Root root)
    {
        LevelLoadingVisual.SetProgress(80);
        yield return Wait.For(StartTask(root.Sound.LoadSoundDef()));
        LevelLoadingVisual.SetProgress(100);
        yield return Wait.NextFrame;
        root.UiManager.LoadScene(QmrOMatKXUiConfig.Scene.QmrOMatLanding, data: null, withTransition: false, LevelLoadingVisual.Hide);
    }

    /// <summary>None of what needs a player with an account.</summary>
    private sealed class NoFeatures : IFeatures
    {
        public IMainFrameHandler MainFrame { get; } = new KXMainFrameHandler();

        public void Register(Root root)
        {
        }

        public IEnumerator<Wait> Welcome(Root root)
        {
            yield break;
        }

        public bool BeginsInBattle(Root root) => false;

        public bool BeginElsewhere(Root root) => false;
    }
}
