using Ostrel.Engine.Animation;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Home.Chapters;

/// <summary>Flies through the portal at the end of a chapter to the reward that lies behind it.</summary>
[WindowName(KXUiConfig.Window.FinishLeagueRewardWindow)]
public sealed class FinishLeagueRewController : GameWindow<FinishLeagueRewController, FinishLeagueRewController.FinishChapterParams>, IClipEvents
{
    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        Context.SoundManager.PlaySfx("PortalFlyThrough");
    }

    /// <summary>Everything is white: the reward takes over, or what follows it when there is none.</summary>
    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        if (happening.Name != "WhiteOut") return;
        Grants.Show(Param.Reward, Param.ChestVisual, Param.OnWindowClose, stars: 1);
        Close();
    }

    /// <param name="Reward">What the player has received.</param>
    /// <param name="ChestVisual">The type of chest in which it lies.</param>
    /// <param name="OnWindowClose">What follows.</param>
    public sealed record FinishChapterParams(Reward Reward, string? ChestVisual, Action OnWindowClose);
}
