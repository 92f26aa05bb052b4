using Ostrel.Game.Battle.Figures.Panels;

namespace Ostrel.Game.Ui.Hud;

/// <summary>
/// Lets rewards fly to the player's values: a counter rises with each piece that arrives.
/// </summary>
public static class HudHelper
{
    private static UiManager Ui => Root.Instance.UiManager;

    public static MainHudController? GetHud() => Ui.MainFrame?.Hud<MainHudController>();

    /// <summary>As a tap on the button of the main frame.</summary>
    public static void OpenMainFrameContent(string contentId) => Ui.MainFrame!.SetButtonActive(contentId);

    /// <summary>
    /// The counters leave out what the player has just received, until the result is called: then it flies there from where he
    /// has clicked, and they count up.
    /// </summary>
    public static Action HoldBack(Reward reward)
    {
        if (GetHud()?.HudDataLoader is not { } counters) return static () => { };
        var coins = reward.Soft > 0 ? counters.Coins.Expect(reward.Soft) : null;
        var gems = reward.Hard > 0 ? counters.Gems.Expect(reward.Hard) : null;
        return () =>
        {
            if (coins is not null) Throw("UiCoinsParticles", coins, counters.CoinArrived, PiecesOf(reward.Soft, 100, 1000, 10_000));
            if (gems is not null) Throw("UiGemsParticles", gems, counters.GemArrived, PiecesOf(reward.Hard, 10, 50, 200));
        };
    }

    /// <summary>What still flies to the counters does so behind a window that covers them.</summary>
    public static void FlyBehind(Canvas window)
    {
        foreach (var pool in Ui.Stage.FindAll<CustomParticlePool>()) (pool.SortingLayer, pool.SortingOrder) = (window.SortingLayer, window.SortingOrder - 1);
        foreach (var canvas in Ui.Stage.FindAll<CustomParticle>().SelectMany(static piece => piece.Object.AllInChildren<Canvas>()))
            (canvas.SortingLayer, canvas.SortingOrder) = (window.SortingLayer, window.SortingOrder - 1);
    }

    /// <inheritdoc cref="RisingXp.Enable"/>
    public static void EnableManualXpUpdate(int amount, int stepCount) => GetHud()?.HudDataLoader.Xp.Enable(amount, stepCount);

    public static void PlayXpParticles(int count, Vector3 position)
    {
        var stars = Create("UiXpParticles", position, GetHud()!.HudDataLoader.XpPanelBump);
        stars.ParticleCount = count;
        stars.Emit(destroyAfterEmit: true);
    }

    /// <summary>A text that rises from there and fades.</summary>
    public static void PlayFlyingText(string text, Vector3 position) =>
        Root.Instance.Res.Instantiate<FlyUpAndFade>("Prefabs/Ui/Components/Menu/FlyingText").Init(text, position);

    /// <summary>How many pieces fly: the larger the reward, the more.</summary>
    private static int PiecesOf(int amount, params ReadOnlySpan<int> steps)
    {
        var pieces = 5;
        foreach (var step in steps) pieces += amount >= step ? 6 : 0;
        return Math.Min(pieces, amount);
    }

    private static void Throw(string resource, PurseCounter.Delivery delivery, Action<PurseCounter.Delivery> arrived, int pieces)
    {
        // Nobody sees it while a battle hides the counters.
        var isSeen = GetHud() is { Object.IsActive: true };
        delivery.Throw(isSeen ? pieces : 0);
        if (!isSeen) return;
        var canvas = Ui.Env.SceneCanvas.Object;
        var from = Ui.Stage.Pointers.CameraOf(canvas)?.ToWorld(Ui.Stage.Controls.Pointer) ?? Vector2.Zero;
        var pool = Create(resource, new Vector3(from, 0), () => arrived(delivery));
        pool.ParticleCount = pieces;
        pool.Emit(destroyAfterEmit: true);
    }

    private static CustomParticlePool Create(string resource, Vector3 position, Action arrived)
    {
        var pool = Ui.Resources.GetSceneObjectRes(resource)!.Make(Ui.Env.SceneCanvas.Object).Get<CustomParticlePool>()!;
        pool.OnParticleFinish = arrived;
        pool.Transform.LocalScale = Vector3.One;
        pool.Transform.Position = position;
        return pool;
    }
}
