using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Game.Core;
using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Ui.Framework.Widgets;
using Ostrel.Game.Visuals.Panels;

namespace Ostrel.Game.Ui.Home.Hud;

/// <summary>
/// Leads every screen to the shop, and lets rewards fly to the player's values. A reward is announced to its counter and
/// then thrown, both with the same size: the counter rises with each piece that arrives.
/// </summary>
public static class HudHelper
{
    private static UiManager Ui => Root.Instance.UiManager;

    public static MainHudController? GetHud() => Ui.MainFrame?.Hud<MainHudController>();

    /// <summary>As a tap on the button of the main frame.</summary>
    public static void OpenMainFrameContent(string contentId) => Ui.MainFrame!.SetButtonActive(contentId);

    /// <summary>While manual, the counter does not follow the player.</summary>
    public static void SetManualSC(bool manual) => GetHud()?.HudDataLoader.Coins.Manual = manual;

    public static void SetManualHC(bool manual) => GetHud()?.HudDataLoader.Gems.Manual = manual;

    /// <inheritdoc cref="RisingAmount.Enable"/>
    public static void EnableManualScUpdate(int amount, int batchIndex, int cost = 0, int start = -1) =>
        GetHud()?.HudDataLoader.Coins.Enable(amount, batchIndex, cost, start);

    /// <inheritdoc cref="RisingAmount.Enable"/>
    public static void EnableManualHcUpdate(int amount, int batchIndex, int cost = 0, int start = -1) =>
        GetHud()?.HudDataLoader.Gems.Enable(amount, batchIndex, cost, start);

    /// <inheritdoc cref="RisingXp.Enable"/>
    public static void EnableManualXpUpdate(int amount, int stepCount) => GetHud()?.HudDataLoader.Xp.Enable(amount, stepCount);

    public static void SetScValue(int amount) => GetHud()?.HudView.SetSoftValue(amount);

    public static void SetHcValue(int amount) => GetHud()?.HudView.SetHardValue(amount);

    /// <summary>Coins that wait to be thrown with <see cref="CustomParticlePool.Emit"/>.</summary>
    public static CustomParticlePool CreateCoinsParticles(int batchIndex, Vector3 position, DrawLayer layer, int sortOrder)
    {
        var coins = Create("UiCoinsParticles", position, GetHud()!.HudDataLoader.CoinsPanelBump);
        coins.ParticleCount += 7 * batchIndex;
        (coins.SortingLayer, coins.SortingOrder) = (layer, sortOrder);
        return coins;
    }

    public static CustomParticlePool CreateGemsParticles(int batchIndex, Vector3 position, DrawLayer layer, int sortOrder)
    {
        var gems = Create("UiGemsParticles", position, GetHud()!.HudDataLoader.GemsPanelBump);
        gems.ParticleCount += 5 * batchIndex;
        (gems.SortingLayer, gems.SortingOrder) = (layer, sortOrder);
        return gems;
    }

    public static void PlayCoinsParticles(int batchIndex, Vector3 position, DrawLayer layer, int sortOrder) =>
        CreateCoinsParticles(batchIndex, position, layer, sortOrder).Emit(destroyAfterEmit: true);

    public static void PlayGemsParticles(int batchIndex, Vector3 position, DrawLayer layer, int sortOrder) =>
        CreateGemsParticles(batchIndex, position, layer, sortOrder).Emit(destroyAfterEmit: true);

    public static void PlayXpParticles(int count, Vector3 position)
    {
        var stars = Create("UiXpParticles", position, GetHud()!.HudDataLoader.XpPanelBump);
        stars.ParticleCount = count;
        stars.Emit(destroyAfterEmit: true);
    }

    /// <summary>A text that rises from there and fades.</summary>
    public static void PlayFlyingText(string text, Vector3 position) =>
        Root.Instance.Res.Instantiate<FlyUpAndFade>("Prefabs/Ui/Components/Menu/FlyingText").Init(text, position);

    /// <summary>Opens the shop at one of its categories; from another scene the game goes back to the map first.</summary>
    public static void OpenShop(string category)
    {
        if (Ui.MainFrame is not { } frame) return;
        Ui.WindowManager.CloseAllWindows();
        if (frame.Object.IsActive)
        {
            frame.SetButtonActive(ObjectNames.MainFrame.Shop);
            ScrollShop();
            return;
        }

        Ui.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam
        {
            UsedTransition = new LoadSceneParam.Transition(KXUiConfig.Transition.LoadingWithSplash),
            MainFrameSection = ObjectNames.MainFrame.Shop,
            OnFinished = ScrollShop,
        });

        void ScrollShop() => frame.MiddleContent<IShopContent>()?.SetScrollToCategory(category);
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

/// <summary>The section of the shop, as those see it who send the player there.</summary>
public interface IShopContent
{
    void SetScrollToCategory(string category);
}
